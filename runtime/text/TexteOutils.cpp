#include "runtime/text/TexteOutils.h"

#include <QRegularExpression>
#include <QSet>

#include <algorithm>

bool EstEntier(const QString &texte)
{
    const QStringView chiffres = QStringView(texte).mid(texte.startsWith(u'-'));
    const bool entier = !chiffres.isEmpty() &&
                        std::all_of(chiffres.begin(), chiffres.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
    if (!entier || chiffres.size() < 19)
        return entier;
    bool lisible;
    texte.toLongLong(&lisible);
    return lisible;
}

int CompterCaractere(const QString &texte, QChar caractere)
{
    return int(texte.count(caractere));
}

int CompterOccurrences(const QString &texte, const QString &cherche)
{
    int nombre = 0;
    if (!cherche.isEmpty())
        for (qsizetype p = texte.indexOf(cherche); p >= 0; p = texte.indexOf(cherche, p + cherche.size()))
            ++nombre;
    return nombre;
}

QStringView rogner(QStringView texte)
{
    while (!texte.isEmpty() && texte.front() <= u' ')
        texte = texte.mid(1);
    while (!texte.isEmpty() && texte.back() <= u' ')
        texte.chop(1);
    return texte;
}

QString NettoyerEspaces(const QString &texte)
{
    QString resultat;
    resultat.reserve(texte.size());
    for (QChar c : rogner(texte)) {
        if (c == u'\t' || c == u'\n' || c == u'\r')
            c = u' ';
        if (c != u' ' || !resultat.endsWith(u' '))
            resultat += c;
    }
    return resultat;
}

QString sansMarques(const QString &texte)
{
    static const QRegularExpression marques(
        R"([\x{0}-\x{8}\x{E}-\x{1F}\x{7F}-\x{84}\x{86}-\x{9F})"
        R"(\x{AD}\x{61C}\x{200B}\x{200E}\x{200F}\x{202A}-\x{202E}\x{2060}\x{2066}-\x{2069}\x{FEFF}])");
    return texte.normalized(QString::NormalizationForm_C).remove(marques);
}

QString texteCherche(const QString &texte)
{
    return texte.normalized(QString::NormalizationForm_C).replace(u'İ', u'i').replace(QStringLiteral("i\u0307"), "i");
}

QString sansBalises(const QString &texte)
{
    return QString(texte).replace('<', u'‹').replace('>', u'›');
}

bool commenceCommeUneFormule(const QString &texte)
{
    const QStringView debut = QStringView(texte).trimmed();
    return !debut.isEmpty() && QStringView(u"=+-@").contains(debut.front());
}

static constexpr bool estPonctuation(char16_t c)
{
    if (c < 0x80)
        return c == '\t' || (c >= 0x21 && c <= 0x2F) || (c >= 0x3A && c <= 0x40) || (c >= 0x5B && c <= 0x60) ||
               (c >= 0x7B && c <= 0x7E);
    return c == 0x80 || (c >= 0x82 && c <= 0x9F) || (c >= 0xA1 && c <= 0xAA) || (c >= 0xC0 && c <= 0xC5) ||
           (c >= 0x2011 && c <= 0x2046);
}

QString PonctuationEnEspaces(const QString &texte)
{
    QString resultat = texte;
    for (QChar &c : resultat)
        if (estPonctuation(c.unicode()))
            c = u' ';
    return resultat;
}

QChar lettreSansAccent(QChar lettre)
{
    // U+00C0 to U+00FF
    static constexpr char16_t LETTRES[] = u"AAAAAAÆCEEEEIIIIÐNOOOOO×ØUUUUYÞßaaaaaaæceeeeiiiiðnooooo÷øuuuuyþy";
    switch (lettre.unicode()) {
    case u'Ÿ':
        return u'Y';
    case u'Š':
        return u'S';
    case u'š':
        return u's';
    case u'Ž':
        return u'Z';
    case u'ž':
        return u'z';
    default:
        return lettre >= u'À' && lettre <= u'ÿ' ? QChar(LETTRES[lettre.unicode() - 0xC0]) : lettre;
    }
}

QString SansAccents(const QString &texte)
{
    QString resultat = texte;
    std::transform(resultat.begin(), resultat.end(), resultat.begin(), lettreSansAccent);
    return resultat;
}

static QSet<QStringView> lireMots(QStringView liste)
{
    QSet<QStringView> mots;
    for (const QStringView mot : liste.tokenize(u' ', Qt::SkipEmptyParts))
        mots.insert(mot);
    return mots;
}

bool EstMotVide(QStringView mot)
{
    // "aaaimg" stands in a page's text where it has a picture.
    static const QSet<QStringView> mots = lireMots(
        u"aaaimg alors au aucuns aussi autre avant avec avoir bon car ce cela ces ceux chaque ci comme comment dans "
        u"des du dedans dehors depuis deux devrait doit donc dos droite debut elle elles en encore essai est et eu "
        u"fait faites fois font force haut hors ici il ils je juste la le les leur ma maintenant mais mes mine moins "
        u"mon mot meme ni nommes notre nous nouveaux ou par parce parole pas personnes peut peu piece plupart pour "
        u"pourquoi quand que quel quelle quelles quels qui sa sans ses seulement si sien son sont sous soyez sujet sur "
        u"ta tandis tellement tels tes ton tous tout trop tres tu valeur voie voient vont votre vous vu ca etaient "
        u"etat etions ete etre un une "
        u"ainsi apres aux cette leurs lors nos ont peuvent plus plusieurs sommes suis vos");
    return mots.contains(mot);
}

QSet<QStringView> petitsMots(const QString &langue)
{
    static const QHash<QString, QSet<QStringView>> langues{
        {"en", lireMots(u"about all also and any are been but can for from had has have her his how into its more not "
                        u"our out she than that the their them then there these they this was were what when where "
                        u"which who why will with would you your")},
        {"de", lireMots(u"als auch auf aus bei bis das dass dein deine dem den der des die diese dieser durch ein eine "
                        u"einem einen einer eines fur haben hat ihr ihre ihren ist kann konnen mehr mit nach nicht "
                        u"noch nur oder sich sie sind uber und uns unser unsere unserer vom von vor war was wenn "
                        u"werden wie wir wird zum zur")},
        {"es", lireMots(u"como con cual cuando del desde donde ella entre era esta estan estas este esto estos hasta "
                        u"las los mas muy nos nuestra nuestro nuestros para pero por porque que ser sin sobre son sus "
                        u"tambien tiene todo todos tus una unas uno unos")},
        {"it", lireMots(u"alla alle anche che chi come con dal dalla dei del della delle dello dove gli hai hanno nei "
                        u"nel nella nelle non nostra nostri nostro per piu quando questa questo sono sua sue sul sulla "
                        u"suo tra tutti tutto una uno")},
    };
    return langues.value(langue);
}

bool EstFormeVerbale(QStringView mot)
{
    static const QSet<QStringView> mots = lireMots(
        u"abuse accedez accueille achete achetent achetes achetez affichent affichez affiliates agit agrandissez aidez "
        u"aient aiment aimerai aimerais aimez ait ajoutant ajoutez alla allait alle alles allez allons ameliorez "
        u"apparaissent apparait appartiennent appartient appelez appelle apporte apportent apprecie apprend apprenez "
        u"appuie appuyez arena arrivent associates assume assurant assurent attend attendent attendez attends attire "
        u"attribue aurai auraient aurais aurait aurez auront avaient avais avait avez avons ayant ayez baise beneficie "
        u"beneficient beneficiez bonnez calais calculez casa cede chante chavez cherchent cherchez choisissez choisit "
        u"citant citees classa cliquant cliquez cochez collez commandez commence commencent commencez commente "
        u"commentes commentez comparez complaints comportant comprend comprends comprennent concerne concernent "
        u"concernes confie connais connaissent connaissez connait connecte connectes connectez connections conseille "
        u"conseillons consiste constate constituent construit construite consultez contacte contactez contiennent "
        u"contient continuent continuez contribue convient copiez correspond correspondent coute couvre couvrez creant "
        u"cree creee crees creez crois croyez cuba datant debute decouvre decouvrez dediee dedies defend definit "
        u"degree degrees demandant demandee demandent demanderons demandez demarre depend dependent deposee deposees "
        u"deposez desirez destine destines detecte devait devenez devenu devenue devenus devez deviendra deviennent "
        u"devient devoile devra devraient devrais devrait devrez devront diffusee dirais dirait dis disait discutez "
        u"disent disons disposant disposent disposez distribue dois doivent domine donna donnent donnera donnez dora "
        u"dote dotee douai economisez ecoutez ecris ecrite ecrits ecrivez edite effectue effectuee effectuees "
        u"effectues elevee elimine enceintes encourage enregistrez entend entraine entrez envisage envoie envoyez "
        u"equivaut esperant esperons essaie essaye essayez etaient etait etant etend etions eut evalue evaluez evite "
        u"evitez evoque examine exclut execute exige existe existent expedia expedie explique exprime fais faisaient "
        u"faisait faisant faisons fallait fallu fasse faudra faudrait fausses faut ferait feront fia figurent finit "
        u"fit fluctuat fonctionnent font forment formula fournissent fournit furent gagne gagnez gambie garantis "
        u"garantit gardez genere generee gere gerez great grenelle habite hesite hesitez idea ideas identifiant "
        u"identifie identifiez imaginez implique importe imprimez incluant inclut indiquant indiquez inscris "
        u"inscrivant inscrivez installez interessent interroge intervient introduit invitons ira jette jouant jouent "
        u"jouez jura laissant laissent laissez lia lisez lite localisez louez loves luis lus malta mange mania "
        u"manquent marcha maria medicine ment mentionnees mesurez met mettant mettent mettez meurt mit modifie "
        u"modifiee modifiees modifiez montrant montrent negocie nie notez obtenez obtenu obtenus obtient offerts "
        u"offrent offrez ont optimise orchestra oubliez ouvrez pagina parait parlent parlez parlons partagez partez "
        u"participent participez paru parus parvient passent passez patientez payez pensais pense pensent pensez "
        u"percent perd permet permettant permettent permettra permettront personnalise personnalisee personnalises "
        u"personnalisez pese peuvent peux placant plait plu portent posez possedent possedez postez pourra pourraient "
        u"pourrais pourrait pourrez pourriez pourront poursuit pouvaient pouvais pouvait pouvant pouvez pouvons "
        u"precede preferez prend prendra prends prenez prennent prepare prepares preparez presentant presentees "
        u"presentent preserve pressure prevoit produite profite profitez progresse promet propose proposee proposees "
        u"proposent proposes proposez proposons propulse prouve provient publie publiee publiees publies publiez "
        u"puisse puissent puissions put rachete raconte ramene rappelle rappelons rassemble reagissez recevez recevrez "
        u"recherchez recois recoit recommandez reconnait recupere recuperee redige redigez referencez refuse regardez "
        u"regis regroupant regroupe rejoignez rejoint relie rembourse remercie remet remis remplace remplissez "
        u"remporte rencontrez rend rendant rendent repartis replace repond repondent repondu reportez reprend "
        u"representent repris reservez reside resiste respectant ressemble restent restera restez resulte retrouve "
        u"retrouvent retrouvez reunit reussit reverse reviennent reviens rie rosa sachant sachez sais saisissez sait "
        u"saura saurait sauvegardez savais savait savent savez saviez selectionnez semblait semble semblent sent "
        u"sentent sera serai seraient serais serait serez seront sert servent servi soient sois sont sortent sorti "
        u"sortira sortis souffre souhaitent souhaitez souhaitons soutenez soutient souviens soyez specifie subi suffit "
        u"suggere suis suit suivent suivez supplies supporte supprime supprimes suscite tapez temoigne tend terminant "
        u"terminee terminees teste testez tiennent tient traduit transmis travaillant travaillent tries trouvait "
        u"trouvent trouvera trouverez trouvez unit utilisant utilise utilisee utilisees utilisent utilises utilisez "
        u"vais valent value values vas vaut venait vend vendez vends venez verifie verifiez verra verrez veulent veut "
        u"veux vida viendra vienne viennent viens vient visant visitez voient vois voit vont votez voudrais voudrait "
        u"voulais voulait voulez voulons voyez voyons ");
    return mots.contains(mot);
}
