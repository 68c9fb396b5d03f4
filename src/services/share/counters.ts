import { addMemberShare, postShareCountAdd, savePointLog, shareTimesCount } from '@/apis/share'
import { storage } from '@/platform/storage'
import { addZarvicTrainingShareCount, reportTask } from '@/services/campaign'
import type { ShareSubject } from './message'

/** Whose share earns points: the shop's web pages say who is logged in there. */
export interface PointsMember {
  userId?: number | string
  platformId?: number | string
}

const ignore = () => undefined

/** Counts a share before it is sent: no other app tells whether somebody got it. */
export function countShare(subject: ShareSubject, member?: PointsMember) {
  void addMemberShare({ ...subject.resource }).catch(ignore)
  if (member?.userId)
    void savePointLog({
      platformId: member.platformId || 0,
      userId: member.userId,
      pointType: 1,
      shareSources: 2,
    }).catch(ignore)
  if (subject.postId) void postShareCountAdd({ postId: subject.postId }).catch(ignore)
  if (subject.interactId) void shareTimesCount({ learnId: subject.interactId }).catch(ignore)
}

const CAMPAIGN_PAGES = ['newDayActivity/NewDayActivity', 'pages/grow/webView/WebView']

/** Campaigns and training camps reward any tap on a tile, a picture's too. */
export function rewardTap(route: string, { training }: ShareSubject) {
  if (CAMPAIGN_PAGES.some((page) => route.includes(page))) reportTask('share')
  if (route.includes('lanternFestival/Answer')) storage.set('shareLanternFestival', 1)
  if (training) {
    const { trainingId, stageId, courseId } = training
    void addZarvicTrainingShareCount({ trainingId, ...(stageId && { stageId, ...(courseId && { courseId }) }) })
  }
}
