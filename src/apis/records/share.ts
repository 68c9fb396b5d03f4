export interface ShareSettings {
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  userId?: number | string
  callerId?: number | string
}
