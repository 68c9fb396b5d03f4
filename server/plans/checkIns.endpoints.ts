import { CIRCLE_POSTING, LIKE_TYPE, PLAN_BUTTON, PLAN_TYPE, type PlanLogEntry } from '../../src/apis/records/plans'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForbiddenWords, isModerator, throwForbiddenWordsError, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { isHidden, publishPost } from '../database/circle/posts'
import { formatTimeAgo } from '../database/circle/rows'
import { getMinuteOfDay, getToday, isSameMonth, parseDay, storeTimeZone } from '../database/plans/days'
import type { CheckIn, Plan } from '../database/plans/plan'
import {
  getButtonState,
  getCheckInsOf,
  getExistingPlans,
  getRequestedOwnPlan,
  getRequestedPlan,
  getTemplate,
  isMember,
} from '../database/plans/plans'

/**
 * Plans are habits that users want to keep up. They check in whenever they have done it, and like each other's
 * check-ins.
 */

const MAX_PHOTOS = 9
const MAX_COMMENT_LENGTH = 300

export default defineEndpoints({
  submitPlan: (call) => {
    const { db, fields } = call
    const { content = '', image = '' } = fields
    const plan = getRequestedOwnPlan(call)
    const isPosted = Number(fields.state) === CIRCLE_POSTING.POSTED_TO_CIRCLE
    // Muted users can still check in, but not write anything.
    const { userId } = isPosted || content ? requireWriter(call) : call.requireUser()
    storeTimeZone(db, userId, fields.timeDifference)
    assertCanCheckIn(call, plan, userId)

    const images = image.split(',').filter(Boolean)
    const isPhotoMissing = plan.requiresPhotos && images.length === 0
    if (isPhotoMissing || images.length > MAX_PHOTOS) rejectRequest('请上传1至9张图片')
    const forbiddenWords = findForbiddenWords(content)
    if (forbiddenWords.length) return { state: false, sensitiveWord: forbiddenWords }

    const { name, picture } = getTemplate(plan)
    const topic = { id: plan.planId, name, picture }
    plan.checkIns.push({
      id: db.createId(),
      userId,
      createdAt: db.now(),
      day: getToday(db, userId),
      content,
      images,
      likedBy: new Set(),
      comments: [],
      post: isPosted ? publishPost(db, { userId, forumId: FORUM.GOAL, content, images, topic }) : undefined,
    })
    return { state: true, sensitiveWord: undefined }
  },

  /** The check-ins of all members on a day. For a shared plan, the app can only request the whole month of that day. */
  getPlanLog: (call) => {
    const { selectDay, currentPage, pageSize } = call.fields
    const plan = getRequestedPlan(call)
    const selectedDay = parseDay(call.db, selectDay, call.user?.userId)
    const isMonthRequested = Boolean(selectDay) && plan.type === PLAN_TYPE.SHARED
    const checkIns = plan.checkIns.filter(({ day }) =>
      isMonthRequested ? isSameMonth(day, selectedDay) : day === selectedDay,
    )
    const rows = paginate(getVisibleCheckIns(checkIns), currentPage, pageSize)
    return rows.map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  getUserPlanLog: (call) => {
    const plan = getRequestedOwnPlan(call)
    const { userId } = call.requireUser()
    const selectedDay = parseDay(call.db, call.fields.dataTime, userId)
    const checkIns = getCheckInsOf(plan, userId).filter(({ day }) => day === selectedDay)
    const oldestFirst = getVisibleCheckIns(checkIns).reverse()
    return oldestFirst.map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  planUserLogLike: (call) => {
    const { likedBy } = getCheckInOfOwnPlan(call)
    const { userId } = call.requireUser()
    if (Number(call.fields.type) === LIKE_TYPE.LIKE) likedBy.add(userId)
    else likedBy.delete(userId)
  },

  planUserLogComment: (call) => {
    const { comments } = getCheckInOfOwnPlan(call)
    const { userId } = requireWriter(call)
    const content = call.fields.content?.trim()
    if (!content || content.length > MAX_COMMENT_LENGTH) rejectRequest('评论须为1至300字')
    if (findForbiddenWords(content).length) throwForbiddenWordsError()
    comments.push({ userId, content })
  },
})

function assertCanCheckIn({ db }: Call, plan: Plan, userId: number) {
  const buttonState = getButtonState(db, plan, userId)
  if (buttonState === PLAN_BUTTON.DONE) rejectRequest('今日已打卡')
  if (buttonState === PLAN_BUTTON.NONE) rejectRequest('今天不用打卡')
  const [startHour = 0, endHour = 24] = plan.hours
  const currentHour = getMinuteOfDay(db, userId) / 60
  if (currentHour < startHour || currentHour >= endHour) rejectRequest('不在打卡时间段')
}

/** Returns the check-in that the user likes or comments on. Rejects the call if the user isn't a member of its plan. */
function getCheckInOfOwnPlan({ db, fields, requireUser }: Call): CheckIn {
  for (const plan of getExistingPlans(db)) {
    const checkIn = plan.checkIns.find(({ id }) => id === Number(fields.id))
    if (!checkIn) continue
    if (!isMember(plan, requireUser().userId)) rejectRequest('您未加入该计划，不支持评论和点赞')
    return checkIn
  }
  return rejectRequest('打卡记录不存在')
}

/**
 * Returns the check-ins that the log shows, the latest first. If a moderator has hidden the post about a check-in, the
 * check-in isn't shown either. It still counts.
 */
const getVisibleCheckIns = (checkIns: CheckIn[]) =>
  checkIns.filter(({ post }) => !post || !isHidden(post)).sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)

function toLogEntry(call: Call, plan: Plan, checkIn: CheckIn): Complete<PlanLogEntry> {
  const { db, user } = call
  const { post } = checkIn
  const author = getPerson(db, checkIn.userId)
  return {
    id: checkIn.id,
    nickname: author.nickName,
    headImgUrl: author.headImgUrl,
    fromNow: formatTimeAgo(db, checkIn.createdAt),
    content: checkIn.content,
    imageList: checkIn.images,
    isPraise: user !== undefined && checkIn.likedBy.has(user.userId),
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
    goalId: post && plan.type === PLAN_TYPE.PERSONAL ? plan.planId : undefined,
  }
}
