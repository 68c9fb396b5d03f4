import { addMemberShare, postShareCountAdd, savePointLog, shareTimesCount } from '@/apis/share'
import { addZarvicTrainingShareCount, type SharedCamp } from '@/services/campLessons'
import { reportTask } from '@/services/campaign'
import { lanternQuizSharedFlag } from '@/services/handovers'
import type { ShareSubject } from './message'

/** The user who gets points for a share. Only web pages of the shop set this: they have a login of their own. */
export interface PointsMember {
  userId?: number | string
  platformId?: number | string
}

/** With these codes, the server gives the user points for a share. */
const SHARE_POINTS = { pointType: 1, shareSources: 2 }

const ignoreError = () => undefined

/** Tells the server about a share before it is sent, since other apps don't report whether the user really sent it. */
export function countShare(subject: ShareSubject, member?: PointsMember) {
  // Every share is counted, also of subjects that have no `resource`.
  void addMemberShare({ ...subject.resource }).catch(ignoreError)
  if (member?.userId) {
    const { userId, platformId } = member
    void savePointLog({ platformId: platformId || 0, userId, ...SHARE_POINTS }).catch(ignoreError)
  }
  if (subject.postId) void postShareCountAdd({ postId: subject.postId }).catch(ignoreError)
  if (subject.interactId) void shareTimesCount({ learnId: subject.interactId }).catch(ignoreError)
}

const CAMPAIGN_PAGES = ['newDayActivity/NewDayActivity', 'pages/grow/webView/WebView']

/** Campaigns and training camps reward a tap on any tile of the share sheet, even if it only saves a picture. */
export function reportShareTap(route: string, { training }: ShareSubject) {
  if (CAMPAIGN_PAGES.some((page) => route.includes(page))) reportTask('share')
  if (route.includes('lanternFestival/Answer')) lanternQuizSharedFlag.set(1)
  if (training) void addZarvicTrainingShareCount(removeEmptyIds(training))
}

/** The server accepts the id of a lesson only together with the id of its stage. */
function removeEmptyIds({ trainingId, stageId, courseId }: SharedCamp): SharedCamp {
  if (!stageId) return { trainingId }
  return courseId ? { trainingId, stageId, courseId } : { trainingId, stageId }
}
