import { picture } from '@/config'
import { toTrimmedText } from './values'

export const BRAND_LOGO = '/static/zarvic/brand-logo.png'

const STARTS_WITH_EXERCISE_NAME = /^roza([｜：:]|$)/

/** Puts the name of the exercise before the title of a shared reframe answer, unless it is there already. */
export function reframeShareTitle(title: unknown): string {
  const text = toTrimmedText(title) || 'roza'
  return STARTS_WITH_EXERCISE_NAME.test(text) ? text : `roza｜${text}`
}

export const reframeShareData = (title: unknown) => ({
  shareTitle: reframeShareTitle(title),
  shareContent: '家庭教育roza',
  shareLogo: picture(BRAND_LOGO),
})
