/**
 * How a student's reframe answer is shared outside the app. "Reframing" is an exercise in which parents look for
 * another explanation of what their child does.
 */

import { getPictureUrl } from '@/config'
import { toTrimmedText } from './values'

/** What the exercise is called on screen. */
export const EXERCISE_NAME = 'roza'

/** The logo for WeChat, which can only load pictures from the picture host. */
const SHARED_LOGO = '/static/zarvic/brand-logo.png'

/** `roza`, `roza｜早起` or `roza：早起`, but not `rozan`. */
const STARTS_WITH_EXERCISE_NAME = new RegExp(`^${EXERCISE_NAME}([｜：:]|$)`)

/** Adds the name of the exercise to the title, unless the title starts with it. */
export function createReframeTitle(title: unknown): string {
  const text = toTrimmedText(title) || EXERCISE_NAME
  return STARTS_WITH_EXERCISE_NAME.test(text) ? text : `${EXERCISE_NAME}｜${text}`
}

export const getReframeShareInfo = (title: unknown) => ({
  shareTitle: createReframeTitle(title),
  shareContent: `家庭教育${EXERCISE_NAME}`,
  shareLogo: getPictureUrl(SHARED_LOGO),
})

// The platform's names for these functions.
export { createReframeTitle as reframeShareTitle, getReframeShareInfo as reframeShareData }
