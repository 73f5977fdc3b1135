-- IDPROJET entier, TABLE brut {res_noto}
ANALYZE "prj[*IDPROJET*]".[*TABLE*]
