import type { CallingCode } from '../../src/apis/records/login'

/**
 * The calling codes of countries, such as 86 for China. The outer keys are the first letters of the names in pinyin.
 */
const CODES_BY_LETTER: Record<string, Record<string, string>> = {
  A: { 阿根廷: '54', 阿联酋: '971', 埃及: '20', 爱尔兰: '353', 奥地利: '43', 澳大利亚: '61' },
  B: { 巴基斯坦: '92', 巴西: '55', 比利时: '32', 波兰: '48' },
  D: { 丹麦: '45', 德国: '49' },
  E: { 俄罗斯: '7' },
  F: { 法国: '33', 菲律宾: '63', 芬兰: '358' },
  H: { 哈萨克斯坦: '7', 韩国: '82', 荷兰: '31' },
  J: { 加拿大: '1', 柬埔寨: '855' },
  L: { 老挝: '856' },
  M: { 马来西亚: '60', 美国: '1', 蒙古: '976', 缅甸: '95', 墨西哥: '52' },
  N: { 南非: '27', 挪威: '47' },
  P: { 葡萄牙: '351' },
  R: { 日本: '81', 瑞典: '46', 瑞士: '41' },
  S: { 沙特阿拉伯: '966' },
  T: { 泰国: '66', 土耳其: '90' },
  X: { 西班牙: '34', 希腊: '30', 新加坡: '65', 新西兰: '64' },
  Y: { 意大利: '39', 印度: '91', 印度尼西亚: '62', 英国: '44', 越南: '84' },
  Z: { 智利: '56', 中国: '86', 中国澳门: '853', 中国台湾: '886', 中国香港: '852' },
}

/** The app shows these above the full list. */
const COMMON_COUNTRIES = ['中国', '中国香港', '中国澳门', '中国台湾', '新加坡', '马来西亚']

export const callingCodes: Required<CallingCode>[] = Object.entries(CODES_BY_LETTER).flatMap(([category, codes]) =>
  Object.entries(codes).map(([countryName, countryCode]) => ({ category, countryName, countryCode })),
)

export const commonCallingCodes = COMMON_COUNTRIES.map((name) =>
  callingCodes.find(({ countryName }) => countryName === name)!,
)
