/**
 * Reports shares to the server. `reportShareTap` is for each tap on a tile of the share sheet, and `countShare` only
 * for the tiles that open another app.
 */

import { countUserShare, countPostShare, addSharePoints, countChatLessonShare } from '@/apis/share'
import { addZarvicTrainingShareCount as countCampShare, type SharedCamp } from '@/services/campLessons'
import { reportTask } from '@/services/campaign'
import { lanternQuizSharedFlag } from '@/services/handovers/learning'
import { undefinedOnError } from '@/utils/wait'
import type { ShareSubject } from './message'

/**
 * The user who gets points for a share. Only the web pages of the shop name one, since users have a login of their own
 * there.
 */
export interface PointsMember {
  userId?: number | string
  platformId?: number | string
}

/** With these codes, the server gives the user points for a share. */
const SHARE_POINTS = { pointType: 1, shareSources: 2 }

/** Call this before the other app opens, since that app doesn't report whether the user has really sent anything. */
export function countShare({ resource, postId, interactId }: ShareSubject, pointsMember: PointsMember = {}) {
  void undefinedOnError(countUserShare({ ...resource })) // the server counts every share, also without a `resource`
  const { userId, platformId } = pointsMember
  if (userId) void undefinedOnError(addSharePoints({ platformId: platformId || 0, userId, ...SHARE_POINTS }))
  if (postId) void undefinedOnError(countPostShare({ postId }))
  if (interactId) void undefinedOnError(countChatLessonShare({ learnId: interactId }))
}

/**
 * The pages of campaigns. Some campaigns are web pages, which run in the app's web view. The app can't tell them from
 * other web pages there, so all of them count.
 */
const CAMPAIGN_PAGES = ['newDayActivity/NewDayActivity', 'pages/grow/webView/WebView']
const LANTERN_QUIZ_PAGE = 'lanternFestival/Answer'

/** Campaigns and training camps reward a tap on any tile of the share sheet, even if it only saves a picture. */
export function reportShareTap(pagePath: string, { training }: ShareSubject) {
  if (CAMPAIGN_PAGES.some((campaignPage) => pagePath.includes(campaignPage))) void reportTask('share')
  if (pagePath.includes(LANTERN_QUIZ_PAGE)) lanternQuizSharedFlag.set(1)
  if (training) void countCampShare(removeLessonWithoutStage(training))
}

/** The server accepts the id of a lesson (`courseId`) only together with the id of its stage. */
function removeLessonWithoutStage({ trainingId, stageId, courseId }: SharedCamp): SharedCamp {
  if (!stageId) return { trainingId }
  return courseId ? { trainingId, stageId, courseId } : { trainingId, stageId }
}
