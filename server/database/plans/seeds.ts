import { PLAN_TYPE, PLAN_SCHEDULE } from '../../../src/apis/records/plans'
import type { Database } from '../../core/database'
import { HOUR } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { FORUM } from '../circle/forums'
import { readers } from '../circle/people'
import { getCircle, publishPost } from '../circle/posts'
import { getDayAt, getStartOfDayInChina, getToday, getWeekday, type Day } from './days'
import type { CheckIn, Plan } from './plan'
import { findTemplate } from './templates'

/** The plans that exist when the mock server starts. A plan is a habit, such as "early to bed", that users keep up. */

interface PlanSeed extends Partial<Plan> {
  /** The id of both the plan and its template. Some seed posts of the circle are about the plans with these ids. */
  planId: number
  /** The first member has created the plan. */
  members: SeedUserKey[]
  /** How many readers of the circle are members, too. */
  readerCount?: number
  /** The user `main` has already checked in today. */
  isDoneByMainUser?: boolean
}

const HISTORY_DAYS = 40
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7]
/** If a plan has no hours of its own, members check in from this hour. */
const DEFAULT_FIRST_HOUR = 7
const COMMENTS = ['坚持得真好，向你们学习', '我们明天也加一组', '看着就有劲！', '孩子笑得真开心']

const getSeeds = (today: Day): PlanSeed[] => [
  { planId: 1, members: ['main'] },
  { planId: 2, members: ['customer', 'main', 4], requiresPhotos: true },
  {
    planId: 3,
    members: ['main', 'unpaidExaminee', 'teamLeader', 'learner', 'salesperson', 'videoSharer', 'certifiedExaminee', 13],
    readerCount: 34,
    requiresPhotos: true,
    isRepeatable: true,
    canAllInvite: true,
    isDoneByMainUser: true,
  },
  { planId: 4, members: ['main'], hours: [0, 24], isDoneByMainUser: true },
  { planId: 5, members: ['teamLeader', 6, 'passedExaminee', 'newcomer'], canAllInvite: true },
  // Not due today.
  { planId: 7, members: ['main'], weekdays: [getWeekday(today + 2), getWeekday(today + 4)].sort() },
  { planId: 8, members: ['teacher', 'main'], signType: PLAN_SCHEDULE.MONTHLY, timesPerMonth: 28, hours: [19, 22] },
]

export const createSeedPlans = (db: Database) => getSeeds(getToday(db)).map((seed) => createSeedPlan(db, seed))

function createSeedPlan(db: Database, seed: PlanSeed): Plan {
  const { members, readerCount = 0, isDoneByMainUser = false, ...fields } = seed
  const people = [...members.map((key) => getSeedUser(db, key)), ...readers.slice(0, readerCount)]
  const memberIds = people.map(({ userId }) => userId)
  const plan: Plan = {
    templateId: seed.planId,
    creatorId: memberIds[0],
    type: memberIds.length > 1 ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    signType: PLAN_SCHEDULE.WEEKDAYS,
    weekdays: EVERY_DAY,
    timesPerMonth: 0,
    hours: [],
    requiresPhotos: false,
    isRepeatable: false,
    canAllInvite: false,
    memberIds,
    checkIns: [],
    isDeleted: false,
    ...fields,
  }
  addCheckInsOfSeedPosts(db, plan)
  addPastCheckIns(db, plan)
  addCheckInsOfToday(db, plan, isDoneByMainUser)
  if (readerCount > 0) publishLatestCheckIns(db, plan)
  return plan
}

/** Some seed posts of the circle are about check-ins. Adds these check-ins to the plan. */
function addCheckInsOfSeedPosts(db: Database, plan: Plan) {
  const posts = getCircle(db).posts.filter(({ forumId, topic }) => forumId === FORUM.GOAL && topic?.id === plan.planId)
  for (const post of posts) {
    plan.checkIns.push({
      id: post.postId,
      userId: post.userId,
      createdAt: post.writtenAt,
      day: getDayAt(db, post.writtenAt),
      content: post.content,
      images: post.images,
      likedBy: new Set(),
      comments: [],
      post,
    })
  }
}

function addPastCheckIns(db: Database, plan: Plan) {
  for (let daysAgo = HISTORY_DAYS; daysAgo >= 1; daysAgo--) {
    plan.memberIds.forEach((_, memberIndex) => {
      // Members skip a day now and then. Later members have joined the plan later.
      const skipInterval = 4 + ((memberIndex + plan.planId) % 5)
      const isSkipped = (daysAgo + memberIndex) % skipInterval === 0
      const hasJoined = daysAgo <= HISTORY_DAYS - Math.floor(memberIndex / 2)
      if (hasJoined && !isSkipped) addCheckIn(db, plan, memberIndex, getToday(db) - daysAgo)
    })
  }
}

function addCheckInsOfToday(db: Database, plan: Plan, isDoneByMainUser: boolean) {
  const mainUserId = getSeedUser(db, 'main').userId
  plan.memberIds.forEach((userId, memberIndex) => {
    const isDoneByOther = plan.hours.length === 0 && memberIndex % 8 !== 2
    const isDone = userId === mainUserId ? isDoneByMainUser : isDoneByOther
    if (isDone) addCheckIn(db, plan, memberIndex, getToday(db))
  })
}

/** Adds a check-in, unless the plan isn't due on that day or the member has already checked in. */
function addCheckIn(db: Database, plan: Plan, memberIndex: number, day: Day) {
  const isDue = plan.signType === PLAN_SCHEDULE.MONTHLY || plan.weekdays.includes(getWeekday(day))
  const userId = plan.memberIds[memberIndex]
  const hasCheckedIn = plan.checkIns.some((checkIn) => checkIn.userId === userId && checkIn.day === day)
  if (isDue && !hasCheckedIn) plan.checkIns.push(createCheckIn(db, plan, memberIndex, day))
}

/** Texts, pictures, likes and comments are made up from the index of the member and the day. */
function createCheckIn(db: Database, plan: Plan, memberIndex: number, day: Day): CheckIn {
  const { topic, checkInTexts } = findTemplate(plan.templateId)!
  const variation = memberIndex + day
  const imageCount = plan.requiresPhotos ? (variation % 3) + 1 : 0
  const otherMemberIds = plan.memberIds.filter((_, index) => index !== memberIndex)
  const respondingIds = plan.requiresPhotos ? otherMemberIds : []
  return {
    id: plan.planId * 10_000 + plan.checkIns.length,
    userId: plan.memberIds[memberIndex],
    createdAt: getCheckInTime(db, plan, memberIndex, day),
    day,
    content: checkInTexts[variation % checkInTexts.length],
    images: Array.from({ length: imageCount }, (_, index) => `/static/square/${topic}-${(variation % 5) + index}.png`),
    likedBy: new Set(respondingIds.slice(1, variation % 7)),
    comments: respondingIds.slice(0, variation % 4).map((userId, index) => ({
      userId,
      content: COMMENTS[(variation + index) % COMMENTS.length],
    })),
  }
}

/** Today's check-ins are spread between midnight and now, and earlier ones over the hours of the plan. */
function getCheckInTime(db: Database, plan: Plan, memberIndex: number, day: Day): number {
  const midnight = getStartOfDayInChina(day)
  if (day === getToday(db)) {
    const timeSinceMidnight = db.now() - midnight
    return midnight + Math.floor((timeSinceMidnight * (memberIndex + 1)) / (plan.memberIds.length + 1))
  }
  const firstHour = plan.hours[0] || DEFAULT_FIRST_HOUR
  const hour = firstHour + ((memberIndex + day) % 9) / 7
  return midnight + Math.floor(hour * HOUR)
}

/**
 * Publishes posts about the latest check-ins, so that moderators have something to do in the plan's log. The feeds of
 * the circle have seed posts of their own, and don't show these.
 */
function publishLatestCheckIns(db: Database, plan: Plan) {
  const { name, picture } = findTemplate(plan.templateId)!
  for (const checkIn of plan.checkIns.slice(-3)) {
    checkIn.post = publishPost(db, {
      userId: checkIn.userId,
      content: checkIn.content,
      images: checkIn.images,
      writtenAt: checkIn.createdAt,
      topic: { id: plan.planId, name, picture },
      forumId: FORUM.GOAL,
      isUnlisted: true,
    })
  }
}
