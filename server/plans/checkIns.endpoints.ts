import { BUTTON, CHECK_IN, PLAN_TYPE, type PlanLogEntry } from '../../src/apis/records/plans'
import { dayOf, minuteOfDay, noteZone, sameMonth, today } from '../world/plans/days'
import type { CheckIn, Plan } from '../world/plans/plan'
import { buttonState, checkInsOf, faceOf, keeps, keptPlanOf, livePlans, planOf } from '../world/plans/plans'
import { isModerator, refusedWordsIn, refuseWords, writer } from '../world/circle/conduct'
import { FORUM } from '../world/circle/forums'
import { personOf } from '../world/circle/people'
import { publishPost } from '../world/circle/posts'
import { since } from '../world/circle/rows'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'

/** Checking in, and a plan's log with its likes and comments. */

const MOST_PHOTOS = 9
const LONGEST_COMMENT = 300
const LIKE = '0'

function entryOf(call: Call, plan: Plan, one: CheckIn): Said<PlanLogEntry> {
  const { world } = call
  const { post } = one
  const author = personOf(world, one.userId)
  return {
    id: one.id,
    nickname: author.nickName,
    headImgUrl: author.headImgUrl,
    fromNow: since(world, one.time),
    content: one.content,
    imageList: one.images,
    isPraise: one.likedBy.has(call.member?.userId ?? 0),
    praiseCount: one.likedBy.size,
    commentCount: one.comments.length,
    planCommentVOList: one.comments.map(({ userId, content }) => ({
      nickname: personOf(world, userId).nickName,
      content,
    })),
    adminIdentity: post && isModerator(call),
    postId: post?.postId,
    forumId: post?.forumId,
    picked: post?.picked,
    postStatus: post?.state,
    // What somebody does alone is neither put in front nor featured.
    goalId: post && plan.type === PLAN_TYPE.PERSONAL ? plan.planId : undefined,
  }
}

/** The newest first. A check-in whose post was shielded still counts, but nobody reads it. */
const readable = (checkIns: CheckIn[]) =>
  checkIns.filter(({ post }) => post?.state !== 0).sort((a, b) => b.time - a.time || b.id - a.id)

/** The entry that a like or a comment names; only the plan's members may. */
function answerable({ world, fields, me }: Call): CheckIn {
  for (const plan of livePlans(world)) {
    const found = plan.checkIns.find(({ id }) => id === Number(fields.id))
    if (found) return keeps(plan, me().userId) ? found : refuse(1, '您未加入该计划，不支持评论和点赞')
  }
  return refuse(1, '打卡记录不存在')
}

function refuseUntimely({ world }: Call, plan: Plan, userId: number) {
  const state = buttonState(world, plan, userId)
  if (state === BUTTON.DONE) refuse(1, '今日已打卡')
  if (state === BUTTON.NONE) refuse(1, '今天不用打卡')
  const [from = 0, until = 24] = plan.hours
  const hour = minuteOfDay(world, userId) / 60
  if (hour < from || hour >= until) refuse(1, '不在打卡时间段')
}

export default family({
  submitPlan: (call) => {
    const { world, fields } = call
    const plan = keptPlanOf(call)
    const { content = '', image = '' } = fields
    const posted = Number(fields.state) === CHECK_IN.POSTED
    const { userId } = posted || content ? writer(call) : call.me()
    noteZone(world, userId, fields.timeDifference)
    refuseUntimely(call, plan, userId)
    const images = image.split(',').filter(Boolean)
    if ((plan.isUpload && !images.length) || images.length > MOST_PHOTOS) refuse(1, '请上传1至9张图片')
    const sensitiveWord = refusedWordsIn(content)
    if (sensitiveWord.length) return { state: false, sensitiveWord }

    const about = { type: 0, id: plan.planId, name: faceOf(plan).name, picture: faceOf(plan).image, learners: 0 }
    plan.checkIns.push({
      id: world.id(),
      userId,
      time: world.now(),
      day: today(world, userId),
      content,
      images,
      likedBy: new Set(),
      comments: [],
      post: posted ? publishPost(world, { userId, forumId: FORUM.SMALL_TARGET, content, images, about }) : undefined,
    })
    return { state: true, sensitiveWord: undefined }
  },

  // `selectDay` names a day of a personal plan, but a whole month of a shared one.
  getPlanLog: (call) => {
    const { selectDay, currentPage, pageSize } = call.fields
    const plan = planOf(call)
    const asked = dayOf(call.world, selectDay, call.member?.userId)
    const byMonth = selectDay && plan.type === PLAN_TYPE.SHARED
    const found = plan.checkIns.filter(({ day }) => (byMonth ? sameMonth(day, asked) : day === asked))
    return pageOf(readable(found), currentPage, pageSize).map((one) => entryOf(call, plan, one))
  },

  getUserPlanLog: (call) => {
    const plan = keptPlanOf(call)
    const { userId } = call.me()
    const asked = dayOf(call.world, call.fields.dataTime, userId)
    const found = readable(checkInsOf(plan, userId).filter(({ day }) => day === asked)).reverse()
    return found.map((one) => entryOf(call, plan, one))
  },

  planUserLogLike: (call) => {
    const { likedBy } = answerable(call)
    if (call.fields.type === LIKE) likedBy.add(call.me().userId)
    else likedBy.delete(call.me().userId)
  },

  planUserLogComment: (call) => {
    const { comments } = answerable(call)
    const { userId } = writer(call)
    const content = call.fields.content?.trim()
    if (!content || content.length > LONGEST_COMMENT) refuse(1, '评论须为1至300字')
    if (refusedWordsIn(content).length) refuseWords()
    comments.push({ userId, content })
  },
})
