export interface UserInfo {
  userId?: number
  nickName?: string
  headImgUrl?: string
  telephone?: string
  countryCode?: string
  [field: string]: unknown
}

export interface LoginResult {
  token: string
  userinfo: UserInfo
}

/** `login` is false for an account that this very login has made. */
export type PhoneLogin = LoginResult & { login: boolean }
