import { getPictureUrl } from '@/config'
import { toTrimmedText } from './values'

/**
 * How a student's reframe answer is shared outside the app. "Reframing" is an exercise in which parents look for
 * another explanation of what their child does. On screen it is called "roza".
 */

export const BRAND_LOGO = '/static/zarvic/brand-logo.png'

/** `roza`, `roza｜早起` or `roza：早起`, but not `rozan`. */
const STARTS_WITH_EXERCISE_NAME = /^roza([｜：:]|$)/

/** Adds the name of the exercise to the title, unless the title starts with it. */
export function reframeShareTitle(title: unknown): string {
  const text = toTrimmedText(title) || 'roza'
  return STARTS_WITH_EXERCISE_NAME.test(text) ? text : `roza｜${text}`
}

export const reframeShareData = (title: unknown) => ({
  shareTitle: reframeShareTitle(title),
  shareContent: '家庭教育roza',
  shareLogo: getPictureUrl(BRAND_LOGO),
})
