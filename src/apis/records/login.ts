/**
 * What a login and a change of the phone number return, and the calling codes of countries. Field names are the
 * server's.
 */

/** The user, as stored on the phone after a login. */
export interface UserInfo {
  userId?: number
  nickName?: string
  headimgurl?: string
  telephone?: string
  /** The calling code of the phone number's country, such as `86`. */
  countryCode?: string
}

export interface LoginResult {
  token: string
  userinfo: UserInfo
}

export interface PhoneLogin extends LoginResult {
  /** False for a new account, which the server has just created for this phone number. */
  login: boolean
}

export interface PhoneBindingResult {
  /** Whether the phone number now belongs to the account. */
  flag?: boolean
  /** The reason why the server has rejected the number. */
  promptMessage?: string
}

export interface CallingCode {
  countryName: string
  countryCode: string
  /** The first letter of the country's name in pinyin. */
  category?: string
}

export interface CountryCodeList {
  codeList?: CallingCode[]
  /** The codes that are used most. */
  cyCodeList?: CallingCode[]
}
