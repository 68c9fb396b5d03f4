/** The endpoints for check-ins to plans, and for the log in which members respond to each other's check-ins. */

import { MAX_PICTURES } from '../../src/apis/records/circle'
import { CIRCLE_POSTING, LIKE_TYPE, PLAN_BUTTON, PLAN_TYPE, type PlanCheckIn } from '../../src/apis/records/plans'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForbiddenWords, isModerator, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { isHidden, publishPost } from '../database/circle/posts'
import { formatTimeAgo } from '../database/circle/sharedFields'
import { getMinuteOfDay, getToday, isSameMonth, parseDay, storeTimezoneOffset } from '../database/plans/days'
import type { CheckIn, Plan } from '../database/plans/plan'
import {
  getButtonState,
  getUserCheckIns,
  getExistingPlans,
  getRequestedPlanAsMember,
  getRequestedPlan,
  getTemplate,
  isMember,
} from '../database/plans/plans'

const MAX_COMMENT_LENGTH = 300

export default defineEndpoints({
  /** Checks in to a plan, and posts the check-in to the circle if the user wants this. */
  submitPlan(call) {
    const { db, fields } = call
    const { content = '', image = '' } = fields
    const plan = getRequestedPlanAsMember(call)
    const isPosted = Number(fields.state) === CIRCLE_POSTING.POSTED_TO_CIRCLE
    // Muted users can still check in, but not write anything.
    const isWriting = isPosted || content !== ''
    const { userId } = isWriting ? requireWriter(call) : call.requireUser()
    // This comes first, because the time zone decides which day and hour it is for the user.
    storeTimezoneOffset(db, userId, fields.timeDifference)
    rejectUnlessOpen(call, plan, userId)

    const photos = image.split(',').filter(Boolean)
    const isPhotoMissing = plan.requiresPhotos && photos.length === 0
    if (isPhotoMissing || photos.length > MAX_PICTURES) throwRejection(`请上传1至${MAX_PICTURES}张图片`)
    // The app marks these words in the user's text. Unlike for comments, it expects them in a successful response.
    const forbiddenWords = findForbiddenWords(content)
    if (forbiddenWords.length > 0) return { state: false, sensitiveWord: forbiddenWords }

    const checkIn = addCheckIn(db, plan, { userId, content, photos })
    if (isPosted) checkIn.post = publishCheckIn(db, plan, checkIn)
    return { state: true, sensitiveWord: undefined }
  },

  /**
   * The check-ins of all members on the requested day, or today if the app requests none. For a shared plan, a
   * requested day stands for its whole month.
   */
  getPlanLog(call) {
    const { selectDay: requestedDay, currentPage, pageSize } = call.fields
    const plan = getRequestedPlan(call)
    const shownDay = parseDay(call.db, requestedDay, call.user?.userId)
    const showsMonth = Boolean(requestedDay) && plan.type === PLAN_TYPE.SHARED
    const checkIns = plan.checkIns.filter(({ day }) => (showsMonth ? isSameMonth(day, shownDay) : day === shownDay))
    const rows = paginate(getVisibleCheckIns(checkIns), currentPage, pageSize)
    return rows.map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  /** The user's own check-ins on a day, the oldest first. */
  getUserPlanLog(call) {
    const plan = getRequestedPlanAsMember(call)
    const { userId } = call.requireUser()
    const selectedDay = parseDay(call.db, call.fields.dataTime, userId)
    const checkIns = getUserCheckIns(plan, userId).filter(({ day }) => day === selectedDay)
    const oldestFirst = getVisibleCheckIns(checkIns).reverse()
    return oldestFirst.map((checkIn) => toLogEntry(call, plan, checkIn))
  },

  /** The user likes a check-in, or takes the like back. */
  planUserLogLike(call) {
    const { likedBy } = getRequestedCheckInAsMember(call)
    const { userId } = call.requireUser()
    if (Number(call.fields.type) === LIKE_TYPE.LIKE) likedBy.add(userId)
    else likedBy.delete(userId)
  },

  /** The user comments on a check-in. */
  planUserLogComment(call) {
    const { comments } = getRequestedCheckInAsMember(call)
    const { userId } = requireWriter(call)
    const content = call.fields.content?.trim()
    if (!content || content.length > MAX_COMMENT_LENGTH) throwRejection(`评论须为1至${MAX_COMMENT_LENGTH}字`)
    if (findForbiddenWords(content).length > 0) rejectForbiddenWords()
    comments.push({ userId, content })
  },
})

/** Rejects the request if the plan accepts no check-in from the user now. */
function rejectUnlessOpen({ db }: Call, plan: Plan, userId: number) {
  // The state of the app's button tells whether the plan is due, and whether the user can check in again.
  const buttonState = getButtonState(db, plan, userId)
  if (buttonState === PLAN_BUTTON.DONE) throwRejection('今日已打卡')
  if (buttonState === PLAN_BUTTON.NONE) throwRejection('今天不用打卡')
  const [startHour = 0, endHour = 24] = plan.hourRange
  const currentHour = getMinuteOfDay(db, userId) / 60
  if (currentHour < startHour || currentHour >= endHour) throwRejection('不在打卡时间段')
}

function addCheckIn(db: Database, plan: Plan, input: Pick<CheckIn, 'userId' | 'content' | 'photos'>): CheckIn {
  const checkIn: CheckIn = {
    ...input,
    id: db.createId(),
    createdAt: db.now(),
    day: getToday(db, input.userId),
    likedBy: new Set(),
    comments: [],
  }
  plan.checkIns.push(checkIn)
  return checkIn
}

/** Publishes a post about a check-in in the circle. */
function publishCheckIn(db: Database, plan: Plan, { userId, content, photos }: CheckIn): Post {
  const { name, picture } = getTemplate(plan)
  const topic = { id: plan.planId, name, picture }
  return publishPost(db, { userId, forumId: FORUM.GOAL, content, images: photos, topic })
}

/** Returns the check-in that the user likes or comments on. Rejects the call if the user isn't a member of its plan. */
function getRequestedCheckInAsMember({ db, fields, requireUser }: Call): CheckIn {
  const requestedId = Number(fields.id)
  const findCheckIn = (plan: Plan) => plan.checkIns.find(({ id }) => id === requestedId)
  const plan = getExistingPlans(db).find(findCheckIn) ?? throwRejection('打卡记录不存在')
  if (!isMember(plan, requireUser().userId)) throwRejection('您未加入该计划，不支持评论和点赞')
  return findCheckIn(plan)!
}

/**
 * Returns the check-ins that the log shows, the latest first. Several can have the same time, and then the one with the
 * higher id is the later one. If a moderator has hidden the post about a check-in, the check-in isn't shown either. It
 * still counts toward the user's progress.
 */
const getVisibleCheckIns = (checkIns: CheckIn[]) =>
  checkIns.filter(({ post }) => !post || !isHidden(post)).sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)

function toLogEntry(call: Call, plan: Plan, checkIn: CheckIn): Complete<PlanCheckIn> {
  const { db, user } = call
  const { post } = checkIn
  const author = getPerson(db, checkIn.userId)
  return {
    id: checkIn.id,
    nickname: author.nickName,
    headImgUrl: author.headImgUrl,
    fromNow: formatTimeAgo(db, checkIn.createdAt),
    content: checkIn.content,
    imageList: checkIn.photos,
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
    // By this field, the app recognizes posts about personal plans, for which it offers moderators fewer actions.
    goalId: post && plan.type === PLAN_TYPE.PERSONAL ? plan.planId : undefined,
  }
}
