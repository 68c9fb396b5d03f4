import { PLAN_TYPE, SIGN_TYPE } from '../../../src/apis/records/plans'
import { HOUR } from '../../core/time'
import { dayAt, startOf, today, weekdayOf, type Day } from './days'
import type { CheckIn, Plan } from './plan'
import { templateOf } from './templates'
import { FORUM } from '../circle/forums'
import { readers } from '../circle/people'
import { circle, publishPost } from '../circle/posts'
import { getSeedUser } from '../../core/users'
import type { Database } from '../../core/database'

interface Seed extends Partial<Plan> {
  /** Of the plan and of its template; the circle's seeded check-ins name it too. */
  id: number
  /** Members by their place, the creator first. */
  keptBy: number[]
  /** So many of the circle's readers keep it too. */
  crowd?: number
  /** The first member has checked in today. */
  done?: boolean
}

const PAST_DAYS = 40
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7]
const CHEERS = ['坚持得真好，向你们学习', '我们明天也加一组', '看着就有劲！', '孩子笑得真开心']

const seeds = (now: Day): Seed[] => [
  { id: 1, keptBy: [0] },
  { id: 2, keptBy: [2, 0, 4], isUpload: 1 },
  { id: 3, keptBy: [0, 9, 1, 3, 5, 8, 11, 13], crowd: 34, isUpload: 1, isSignMany: 1, isAll: 1, done: true },
  { id: 4, keptBy: [0], hours: [0, 24], done: true },
  { id: 5, keptBy: [1, 6, 10, 15], isAll: 1 },
  { id: 7, keptBy: [0], frequency: [weekdayOf(now + 2), weekdayOf(now + 4)].sort() },
  { id: 8, keptBy: [7, 0], signType: SIGN_TYPE.MONTHLY, frequency: [28], hours: [19, 22] },
]

/** The n-th member's check-in of a day: today's lie between midnight and now, earlier ones in the plan's hours. */
function checkIn(db: Database, plan: Plan, n: number, day: Day): CheckIn {
  const { topic, notes } = templateOf(plan.cateId)!
  const { memberIds } = plan
  const mix = n + day
  const passed = db.now() - startOf(day)
  const late =
    day === today(db) ? (passed * (n + 1)) / (memberIds.length + 1) : ((plan.hours[0] || 7) + (mix % 9) / 7) * HOUR
  const others = plan.isUpload ? memberIds.filter((_, i) => i !== n) : []
  return {
    id: plan.planId * 10_000 + plan.checkIns.length,
    userId: memberIds[n],
    time: startOf(day) + Math.floor(late),
    day,
    content: notes[mix % notes.length],
    images: Array.from(
      { length: plan.isUpload && (mix % 3) + 1 },
      (_, i) => `/static/square/${topic}-${(mix % 5) + i}.png`,
    ),
    likedBy: new Set(others.slice(1, mix % 7)),
    comments: others.slice(0, mix % 4).map((userId, i) => ({ userId, content: CHEERS[(mix + i) % CHEERS.length] })),
  }
}

/** What the circle shows of a plan from the start is part of its log. */
function takeOverPosts(db: Database, plan: Plan) {
  for (const post of circle(db).posts) {
    const { postId: id, userId, writtenAt: time, content, images } = post
    if (post.forumId !== FORUM.SMALL_TARGET || post.about?.id !== plan.planId) continue
    plan.checkIns.push({
      id,
      userId,
      time,
      day: dayAt(db, time),
      content,
      images,
      likedBy: new Set(),
      comments: [],
      post,
    })
  }
}

/** The crowd's latest check-ins have posts for moderators to work on. They stay out of the feeds, which have their own seeds. */
function postLatest(db: Database, plan: Plan) {
  const { name, image: picture } = templateOf(plan.cateId)!
  const about = { id: plan.planId, name, picture }
  for (const one of plan.checkIns.slice(-3)) {
    const { userId, content, images, time: writtenAt } = one
    one.post = publishPost(db, {
      userId,
      content,
      images,
      writtenAt,
      about,
      forumId: FORUM.SMALL_TARGET,
      isUnlisted: true,
    })
  }
}

function seedPlan(db: Database, { id, keptBy, crowd = 0, done, ...own }: Seed): Plan {
  const memberIds = [...keptBy.map((place) => getSeedUser(db, place)), ...readers.slice(0, crowd)].map(
    (one) => one.userId,
  )
  const plan: Plan = {
    planId: id,
    cateId: id,
    creatorId: memberIds[0],
    type: memberIds.length > 1 ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    signType: SIGN_TYPE.WEEKDAYS,
    frequency: EVERY_DAY,
    hours: [],
    isUpload: 0,
    isSignMany: 0,
    isAll: 0,
    memberIds,
    checkIns: [],
    ...own,
  }
  takeOverPosts(db, plan)
  const posted = new Set(plan.checkIns.map(({ userId, day }) => `${userId} ${day}`))
  const now = today(db)
  for (let ago = PAST_DAYS; ago >= 0; ago--) {
    const day = now - ago
    if (plan.signType === SIGN_TYPE.WEEKDAYS && !plan.frequency.includes(weekdayOf(day))) continue
    memberIds.forEach((userId, n) => {
      const cameToday = keptBy[n] === 0 ? done : !plan.hours.length && n % 8 !== 2
      const came = ago ? (ago + n) % (4 + ((n + id) % 5)) !== 0 && ago <= PAST_DAYS - Math.floor(n / 2) : cameToday
      if (came && !posted.has(`${userId} ${day}`)) plan.checkIns.push(checkIn(db, plan, n, day))
    })
  }
  if (crowd) postLatest(db, plan)
  return plan
}

export const seedPlans = (db: Database) => seeds(today(db)).map((seed) => seedPlan(db, seed))
