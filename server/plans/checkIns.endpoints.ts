import { PLAN_BUTTON, CHECK_IN_STATE, PLAN_TYPE, type PlanLogEntry } from '../../src/apis/records/plans'
import { dayOf, minuteOfDay, noteZone, sameMonth, today } from '../database/plans/days'
import type { CheckIn, Plan } from '../database/plans/plan'
import { buttonState, checkInsOf, faceOf, keeps, keptPlanOf, livePlans, planOf } from '../database/plans/plans'
import { isModerator, findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { isHidden, publishPost } from '../database/circle/posts'
import { formatTimeAgo } from '../database/circle/rows'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'

/** Checking in to a plan, and the plan's log with its likes and comments. */

const MAX_PHOTOS = 9
const MAX_COMMENT_LENGTH = 300
/** The app's code for a like. Any other removes the like. */
const LIKE = '0'

export default defineEndpoints({
  submitPlan: (call) => {
    const { db, fields } = call
    const plan = keptPlanOf(call)
    const { content = '', image = '' } = fields
    const isPosted = Number(fields.state) === CHECK_IN_STATE.POSTED_TO_CIRCLE
    const { userId } = isPosted || content ? requireWriter(call) : call.requireUser()
    noteZone(db, userId, fields.timeDifference)
    assertCanCheckIn(call, plan, userId)

    const images = image.split(',').filter(Boolean)
    const isPhotoMissing = plan.isUpload && !images.length
    if (isPhotoMissing || images.length > MAX_PHOTOS) rejectRequest('请上传1至9张图片')
    const sensitiveWord = findForbiddenWords(content)
    if (sensitiveWord.length) return { state: false, sensitiveWord }

    const about = { id: plan.planId, name: faceOf(plan).name, picture: faceOf(plan).image }
    plan.checkIns.push({
      id: db.createId(),
      userId,
      time: db.now(),
      day: today(db, userId),
      content,
      images,
      likedBy: new Set(),
      comments: [],
      post: isPosted ? publishPost(db, { userId, forumId: FORUM.SMALL_TARGET, content, images, about }) : undefined,
    })
    return { state: true, sensitiveWord: undefined }
  },

  getPlanLog: (call) => {
    const { selectDay, currentPage, pageSize } = call.fields
    const plan = planOf(call)
    const selectedDay = dayOf(call.db, selectDay, call.user?.userId)
    // For a shared plan, `selectDay` stands for its whole month.
    const isMonth = selectDay && plan.type === PLAN_TYPE.SHARED
    const checkIns = plan.checkIns.filter(({ day }) => (isMonth ? sameMonth(day, selectedDay) : day === selectedDay))
    return paginate(getVisible(checkIns), currentPage, pageSize).map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  getUserPlanLog: (call) => {
    const plan = keptPlanOf(call)
    const { userId } = call.requireUser()
    const selectedDay = dayOf(call.db, call.fields.dataTime, userId)
    const checkIns = checkInsOf(plan, userId).filter(({ day }) => day === selectedDay)
    return getVisible(checkIns)
      .reverse()
      .map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  planUserLogLike: (call) => {
    const { likedBy } = findCheckInToAnswer(call)
    if (call.fields.type === LIKE) likedBy.add(call.requireUser().userId)
    else likedBy.delete(call.requireUser().userId)
  },

  planUserLogComment: (call) => {
    const { comments } = findCheckInToAnswer(call)
    const { userId } = requireWriter(call)
    const content = call.fields.content?.trim()
    if (!content || content.length > MAX_COMMENT_LENGTH) rejectRequest('评论须为1至300字')
    if (findForbiddenWords(content).length) rejectForbiddenWords()
    comments.push({ userId, content })
  },
})

function assertCanCheckIn({ db }: Call, plan: Plan, userId: number) {
  const state = buttonState(db, plan, userId)
  if (state === PLAN_BUTTON.DONE) rejectRequest('今日已打卡')
  if (state === PLAN_BUTTON.NONE) rejectRequest('今天不用打卡')
  const [startHour = 0, endHour = 24] = plan.hours
  const hour = minuteOfDay(db, userId) / 60
  if (hour < startHour || hour >= endHour) rejectRequest('不在打卡时间段')
}

/** Returns the check-in that the user likes or comments on. Only members of the plan may do that. */
function findCheckInToAnswer({ db, fields, requireUser }: Call): CheckIn {
  for (const plan of livePlans(db)) {
    const checkIn = plan.checkIns.find(({ id }) => id === Number(fields.id))
    if (!checkIn) continue
    return keeps(plan, requireUser().userId) ? checkIn : rejectRequest('您未加入该计划，不支持评论和点赞')
  }
  return rejectRequest('打卡记录不存在')
}

/** Returns the latest check-ins first. Those whose post a moderator has shielded still count, but nobody sees them. */
const getVisible = (checkIns: CheckIn[]) =>
  checkIns.filter(({ post }) => !post || !isHidden(post)).sort((a, b) => b.time - a.time || b.id - a.id)

function toLogEntry(call: Call, plan: Plan, checkIn: CheckIn): Complete<PlanLogEntry> {
  const { db } = call
  const { post } = checkIn
  const author = getPerson(db, checkIn.userId)
  return {
    id: checkIn.id,
    nickname: author.nickName,
    headImgUrl: author.headImgUrl,
    fromNow: formatTimeAgo(db, checkIn.time),
    content: checkIn.content,
    imageList: checkIn.images,
    isPraise: checkIn.likedBy.has(call.user?.userId ?? 0),
    praiseCount: checkIn.likedBy.size,
    commentCount: checkIn.comments.length,
    planCommentVOList: checkIn.comments.map(({ userId, content }) => ({
      nickname: getPerson(db, userId).nickName,
      content,
    })),
    adminIdentity: post && isModerator(call),
    postId: post?.postId,
    forumId: post?.forumId,
    picked: post && Number(post.isFeatured),
    postStatus: post?.status,
    // With a `goalId`, moderators can neither pin nor feature the post. That is so for personal plans.
    goalId: post && plan.type === PLAN_TYPE.PERSONAL ? plan.planId : undefined,
  }
}
