/** The plans that exist when the mock server starts. A plan is a habit, such as "early to bed", that users keep up. */

import { PLAN_TYPE, PLAN_SCHEDULE } from '../../../src/apis/records/plans'
import type { Database } from '../../core/database'
import { HOUR, MINUTE } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { FORUM } from '../circle/forums'
import { readers } from '../circle/people'
import { getAllPosts, publishPost } from '../circle/posts'
import { getDayAt, getStartOfDayInChina, getToday, getWeekday, type Day } from './days'
import type { CheckIn, Plan } from './plan'
import { findTemplate } from './templates'

interface PlanSeed extends Partial<Plan> {
  /** The id of both the plan and its template. Some seed posts of the circle are about the plans with these ids. */
  planId: number
  /** The first member has created the plan. A number stands for a user without a special role. */
  members: SeedUserKey[]
  /** How many readers of the circle are members, too. */
  readerCount?: number
  /** Whether some check-ins were posted to the circle, so that moderators have something to do in the plan's log. */
  hasPostsToModerate?: boolean
  /** Whether the user `main` has already checked in today. */
  isDoneByMainUser?: boolean
}

const HISTORY_DAYS = 40
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7]

/** Members check in from this hour if the plan has no hours of its own, or if it starts at midnight. */
const DEFAULT_FIRST_HOUR = 7
const COMMENTS = ['坚持得真好，向你们学习', '我们明天也加一组', '看着就有劲！', '孩子笑得真开心']

/**
 * Tests find these plans by the ids in `tests/plans/seedPlans.ts`, which also says what the tests rely on. There is no
 * plan of template 6, so that tests can create one.
 */
const getPlanSeeds = (today: Day): PlanSeed[] => [
  // 早睡早起
  { planId: 1, members: ['main'] },
  // 早晚刷牙
  { planId: 2, members: ['customer', 'main', 4], requiresPhotos: true },
  // 每天跳绳: has long lists of members and check-ins.
  {
    planId: 3,
    members: ['main', 'unpaidExaminee', 'teamLeader', 'learner', 'salesperson', 'videoSharer', 'certifiedExaminee', 13],
    readerCount: 34,
    hasPostsToModerate: true,
    requiresPhotos: true,
    allowsRepeatedCheckIns: true,
    membersCanInvite: true,
    isDoneByMainUser: true,
  },
  // 每天八杯水
  { planId: 4, members: ['main'], hourRange: [0, 24], isDoneByMainUser: true },
  // 睡前阅读: the user `main` hasn't joined this plan.
  { planId: 5, members: ['teamLeader', 6, 'passedExaminee', 'newcomer'], membersCanInvite: true },
  // 户外两小时: is due neither today nor tomorrow.
  { planId: 7, members: ['main'], weekdays: [getWeekday(today + 2), getWeekday(today + 4)].sort() },
  // 夸夸孩子
  { planId: 8, members: ['teacher', 'main'], schedule: PLAN_SCHEDULE.MONTHLY, timesPerMonth: 28, hourRange: [19, 22] },
]

export const createSeedPlans = (db: Database) => getPlanSeeds(getToday(db)).map((seed) => createSeedPlan(db, seed))

function createSeedPlan(db: Database, seed: PlanSeed): Plan {
  const { members, readerCount = 0, hasPostsToModerate, isDoneByMainUser = false, ...fields } = seed
  const people = [...members.map((key) => getSeedUser(db, key)), ...readers.slice(0, readerCount)]
  const memberIds = people.map(({ userId }) => userId)
  const plan: Plan = {
    templateId: seed.planId,
    creatorId: memberIds[0],
    type: memberIds.length > 1 ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    schedule: PLAN_SCHEDULE.WEEKDAYS,
    weekdays: EVERY_DAY,
    timesPerMonth: 0,
    hourRange: [],
    requiresPhotos: false,
    allowsRepeatedCheckIns: false,
    membersCanInvite: false,
    memberIds,
    checkIns: [],
    isDeleted: false,
    ...fields,
  }
  // The order matters: days that already have a check-in are skipped, and the latest check-ins have to be last.
  addCheckInsOfSeedPosts(db, plan)
  addPastCheckIns(db, plan)
  addCheckInsOfToday(db, plan, isDoneByMainUser)
  if (hasPostsToModerate) publishLatestCheckIns(db, plan)
  return plan
}

/** Adds the check-ins that seed posts of the circle are about. */
function addCheckInsOfSeedPosts(db: Database, plan: Plan) {
  const posts = getAllPosts(db).filter(({ forumId, topic }) => forumId === FORUM.GOAL && topic?.id === plan.planId)
  for (const post of posts) {
    plan.checkIns.push({
      id: post.postId,
      userId: post.userId,
      createdAt: post.writtenAt,
      day: getDayAt(db, post.writtenAt),
      content: post.content,
      photos: post.images,
      likedBy: new Set(),
      comments: [],
      post,
    })
  }
}

/** A member for whom the seed data has check-ins. The position in the list of members makes them differ. */
interface Member {
  userId: number
  index: number
}

const getMembers = ({ memberIds }: Plan): Member[] => memberIds.map((userId, index) => ({ userId, index }))

function addPastCheckIns(db: Database, plan: Plan) {
  for (let daysAgo = HISTORY_DAYS; daysAgo >= 1; daysAgo--) {
    for (const member of getMembers(plan)) {
      // Members skip every fourth to eighth day. Later members have joined the plan later.
      const skipInterval = 4 + ((member.index + plan.planId) % 5)
      const isSkipped = (daysAgo + member.index) % skipInterval === 0
      const hasJoined = daysAgo <= HISTORY_DAYS - Math.floor(member.index / 2)
      if (hasJoined && !isSkipped) addCheckInIfDue(db, plan, member, getToday(db) - daysAgo)
    }
  }
}

function addCheckInsOfToday(db: Database, plan: Plan, isDoneByMainUser: boolean) {
  const mainUserId = getSeedUser(db, 'main').userId
  for (const member of getMembers(plan)) {
    // Plans with hours may not be open yet. In other plans, one of eight members hasn't checked in yet.
    const isDoneByOther = plan.hourRange.length === 0 && member.index % 8 !== 2
    const isDone = member.userId === mainUserId ? isDoneByMainUser : isDoneByOther
    if (isDone) addCheckInIfDue(db, plan, member, getToday(db))
  }
}

/** Adds a check-in, unless the plan isn't due on that day or the member has already checked in. */
function addCheckInIfDue(db: Database, plan: Plan, member: Member, day: Day) {
  const isDue = plan.schedule === PLAN_SCHEDULE.MONTHLY || plan.weekdays.includes(getWeekday(day))
  const hasCheckedIn = plan.checkIns.some((checkIn) => checkIn.userId === member.userId && checkIn.day === day)
  if (isDue && !hasCheckedIn) plan.checkIns.push(createCheckIn(db, plan, member, day))
}

/** Creates a check-in whose text, photos, likes and comments vary with the member and the day. */
function createCheckIn(db: Database, plan: Plan, member: Member, day: Day): CheckIn {
  const { topic, checkInTexts } = findTemplate(plan.templateId)!
  const variation = member.index + day
  // The mock server has a drawing for every topic and number.
  const firstPhoto = variation % 5
  const photoCount = plan.requiresPhotos ? 1 + (variation % 3) : 0
  // The members of plans with photos like each other's check-ins, and comment on them.
  const responderIds = plan.requiresPhotos ? plan.memberIds.filter((id) => id !== member.userId) : []
  const likeCount = variation % 6
  const commentCount = variation % 4
  return {
    id: plan.planId * 10_000 + plan.checkIns.length,
    userId: member.userId,
    createdAt: getCheckInTime(db, plan, member, day),
    day,
    content: checkInTexts[variation % checkInTexts.length],
    photos: Array.from({ length: photoCount }, (_, index) => `/static/square/${topic}-${firstPhoto + index}.png`),
    // In the plan 每天跳绳, the first responder is the user `main`, who hasn't liked any check-ins yet.
    likedBy: new Set(responderIds.slice(1, 1 + likeCount)),
    comments: responderIds.slice(0, commentCount).map((userId, index) => ({
      userId,
      content: COMMENTS[(variation + index) % COMMENTS.length],
    })),
  }
}

/**
 * Returns when a member has checked in. Today's check-ins are spread between midnight and now. On earlier days,
 * everybody has checked in within 70 minutes after the start of the plan's first hour.
 */
function getCheckInTime(db: Database, plan: Plan, member: Member, day: Day): number {
  const midnight = getStartOfDayInChina(day)
  if (day === getToday(db)) {
    const timeSinceMidnight = db.now() - midnight
    const fractionOfDay = (member.index + 1) / (plan.memberIds.length + 1)
    return midnight + Math.floor(timeSinceMidnight * fractionOfDay)
  }
  const [startHour = 0] = plan.hourRange
  const firstHour = startHour === 0 ? DEFAULT_FIRST_HOUR : startHour
  const minutesLater = 10 * ((member.index + day) % 8)
  return midnight + firstHour * HOUR + minutesLater * MINUTE
}

/**
 * Publishes posts about the latest check-ins. They only appear in the plan's log, because the feeds of the circle have
 * seed posts of their own.
 */
function publishLatestCheckIns(db: Database, plan: Plan) {
  const { name, picture } = findTemplate(plan.templateId)!
  for (const checkIn of plan.checkIns.slice(-3)) {
    checkIn.post = publishPost(db, {
      userId: checkIn.userId,
      content: checkIn.content,
      images: checkIn.photos,
      writtenAt: checkIn.createdAt,
      topic: { id: plan.planId, name, picture },
      forumId: FORUM.GOAL,
      isUnlisted: true,
    })
  }
}
