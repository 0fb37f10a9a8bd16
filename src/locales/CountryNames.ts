/** The countries by ISO 3166-1, and five territories that people name as their origin: AC, EU, IC, TA and XK. */
const codes =
  'AC AD AE AF AG AI AL AM AO AQ AR AS AT AU AW AX AZ BA BB BD BE BF BG BH BI BJ BL BM BN BO BQ BR BS BT BV BW BY BZ ' +
  'CA CC CD CF CG CH CI CK CL CM CN CO CR CU CV CW CX CY CZ DE DJ DK DM DO DZ EC EE EG EH ER ES ET EU FI FJ FK FM FO ' +
  'FR GA GB GD GE GF GG GH GI GL GM GN GP GQ GR GS GT GU GW GY HK HM HN HR HT HU IC ID IE IL IM IN IO IQ IR IS IT JE ' +
  'JM JO JP KE KG KH KI KM KN KP KR KW KY KZ LA LB LC LI LK LR LS LT LU LV LY MA MC MD ME MF MG MH MK ML MM MN MO MP ' +
  'MQ MR MS MT MU MV MW MX MY MZ NA NC NE NF NG NI NL NO NP NR NU NZ OM PA PE PF PG PH PK PL PM PN PR PS PT PW PY QA ' +
  'RE RO RS RU RW SA SB SC SD SE SG SH SI SJ SK SL SM SN SO SR SS ST SV SX SY SZ TA TC TD TF TG TH TJ TK TL TM TN TO ' +
  'TR TT TV TW TZ UA UG UM US UY UZ VA VC VE VG VI VN VU WF WS XK YE YT ZA ZM ZW'

/** Where people use a shorter or another name than the browser, or where browsers differ. */
const ownNames: Record<string, Record<string, string>> = {
  en: { CD: 'DR Congo', CG: 'Congo', CI: 'Ivory Coast', MM: 'Myanmar (Burma)', PS: 'Palestine' },
  de: { CI: 'Elfenbeinküste', MM: 'Myanmar (Burma)', PS: 'Palästina' },
  fr: {
    CD: 'République démocratique du Congo',
    CG: 'Congo',
    CZ: 'République tchèque',
    MM: 'Myanmar',
    PS: 'Territoire palestinien',
  },
  ro: {
    AC: 'Insula Ascensiunii',
    CD: 'Republica Democrată Congo',
    CG: 'Congo',
    CI: 'Coasta de Fildeș',
    MM: 'Myanmar',
    PS: 'Teritoriul Palestinian',
    SZ: 'Swaziland',
  },
  ru: {
    AC: 'Остров Вознесения',
    CD: 'Конго, Демократическая Республика',
    CG: 'Конго',
    IC: 'Канарские острова',
    MM: 'Мьянма',
    PS: 'Палестинские территории',
    SZ: 'Свазиленд',
    US: 'Соединенные Штаты Америки',
  },
}

/** Of a language without names of its own, the German ones serve. */
const known = (language: string) => (language in ownNames ? language : 'de')

/** The names of all countries by their code. */
export function CountryNames(language: string): Record<string, string> {
  const own = ownNames[known(language)] ?? {}
  const names = new Intl.DisplayNames(known(language), { type: 'region' })
  const name = (code: string) => own[code] ?? names.of(code)?.replaceAll('’', "'") ?? code
  return Object.fromEntries(codes.split(' ').map((code) => [code, name(code)]))
}

/** What a field offers: the names in the order of their language's alphabet, each standing for its code. */
export function countryOptions(language: string): { title: string; value: string }[] {
  return Object.entries(CountryNames(language))
    .map(([value, title]) => ({ title, value }))
    .sort((one, other) => one.title.localeCompare(other.title, known(language)))
}
