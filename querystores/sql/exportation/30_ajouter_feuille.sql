-- nom texte, txt texte -> id
INSERT INTO commun.exp_css (nom, css) VALUES ([*nom*], [*txt*]) RETURNING idcss AS id
