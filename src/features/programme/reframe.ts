import { picture } from '@/config'
import { textOf } from './values'

export const BRAND_LOGO = '/static/zarvic/brand-logo.png'

/** Reframe work is shared under the exercise's name, said once. */
export function reframeShareTitle(title: unknown): string {
  const text = textOf(title) || 'roza'
  return /^roza([｜：:]|$)/.test(text) ? text : `roza｜${text}`
}

export const reframeShareData = (title: unknown) => ({
  shareTitle: reframeShareTitle(title),
  shareContent: '家庭教育roza',
  shareLogo: picture(BRAND_LOGO),
})
