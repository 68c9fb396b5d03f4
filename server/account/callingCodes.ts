/** The countries by the first letter of their names in pinyin, each with its calling code. */
const COUNTRIES_BY_LETTER = {
  A: '阿根廷54 阿联酋971 埃及20 爱尔兰353 奥地利43 澳大利亚61',
  B: '巴基斯坦92 巴西55 比利时32 波兰48',
  D: '丹麦45 德国49',
  E: '俄罗斯7',
  F: '法国33 菲律宾63 芬兰358',
  H: '哈萨克斯坦7 韩国82 荷兰31',
  J: '加拿大1 柬埔寨855',
  L: '老挝856',
  M: '马来西亚60 美国1 蒙古976 缅甸95 墨西哥52',
  N: '南非27 挪威47',
  P: '葡萄牙351',
  R: '日本81 瑞典46 瑞士41',
  S: '沙特阿拉伯966',
  T: '泰国66 土耳其90',
  X: '西班牙34 希腊30 新加坡65 新西兰64',
  Y: '意大利39 印度91 印度尼西亚62 英国44 越南84',
  Z: '智利56 中国86 中国澳门853 中国台湾886 中国香港852',
}

export const callingCodes = Object.entries(COUNTRIES_BY_LETTER).flatMap(([category, countries]) =>
  [...countries.matchAll(/(\S+?)(\d+)/g)].map(([, countryName, countryCode]) => ({
    category,
    countryName,
    countryCode,
  })),
)

export const commonCallingCodes = ['中国', '中国香港', '中国澳门', '中国台湾', '新加坡', '马来西亚'].flatMap((name) =>
  callingCodes.filter(({ countryName }) => countryName === name),
)
