/**
 * The endpoints for goals: choosing a goal, checking in, and the ranking of its participants. Endpoints that change
 * something return `true`, because the app takes an empty response as a failure.
 */

import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { isBlacklisted, isMuted } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { publishPost } from '../database/circle/posts'
import { toHtml } from '../database/lessons/toHtml'
import { formatDay, getMinuteOfDay, getToday, parseDay, storeTimezoneOffset, type Day } from '../database/plans/days'
import { getGoals, type Goal, type Participation } from './goals'

const POINTS_PER_DAY = 2

export default defineEndpoints({
  /** All goals that the platform offers. */
  getGoalList: (call) => getGoals(call.db).map((goal) => toGoalRow(call, goal)),

  getGoalDetail: (call) => toGoalRow(call, getRequestedGoal(call)),

  /** The user chooses a goal. */
  addGoal(call) {
    const { userId } = call.requireUser()
    const { participants } = getRequestedGoal(call)
    if (participants.has(userId)) throwRejection('您正在坚持这个目标')
    participants.set(userId, { postsCheckIns: call.fields.postRight === '1', checkIns: new Map() })
    return true
  },

  /** The user gives up a goal. */
  deleteGoal(call) {
    const { userId } = call.requireUser()
    const wasAdded = getRequestedGoal(call).participants.delete(userId)
    if (!wasAdded) throwRejection('您还没有添加该目标')
    return true
  },

  /** The user's progress with a goal. */
  getRankDetail(call) {
    const { userId } = call.requireUser()
    const goal = getRequestedGoal(call)
    const checkIns = getUserCheckIns(goal, userId)
    const checkInTime = checkIns.get(getToday(call.db, userId))
    const [startTime, endTime] = goal.timeLimit.split('-').map(toClockNumber)
    return {
      goalId: goal.id,
      lightImgPath: goal.picture,
      totalCount: countParticipants(goal),
      timeLimit: goal.timeLimit,
      startTime,
      endTime,
      clockInState: checkInTime !== undefined,
      updateTime: sendAsMilliseconds(checkInTime),
      accumulatedDay: checkIns.size,
      accumulatedPoint: checkIns.size * POINTS_PER_DAY,
    }
  },

  /** The ranking of the participants, and the row of the user with the rank. */
  getRankList(call) {
    const { db, fields, user } = call
    const { seedRanking, participants } = getRequestedGoal(call)
    const participantRows = [...participants].map(([userId, { checkIns }]) => {
      const { nickName, headImgUrl } = getPerson(db, userId)
      return { userId, nickName, headImgUrl, accumulatedDay: checkIns.size }
    })
    const ranking = [...seedRanking, ...participantRows].sort((a, b) => b.accumulatedDay - a.accumulatedDay)
    const ownRow = participantRows.find(({ userId }) => userId === user?.userId)
    return {
      userRankMap: ownRow && { ...ownRow, rank: ranking.indexOf(ownRow) + 1 },
      rankList: paginate(ranking, fields.pageNumber, fields.pageSize),
    }
  },

  /** Checks in to a goal. */
  submitClock(call) {
    const { db } = call
    const { userId } = call.requireUser()
    const goal = getRequestedGoal(call)
    const { checkIns, postsCheckIns } = goal.participants.get(userId) ?? throwRejection('请先添加该目标')
    storeTimezoneOffset(db, userId, call.fields.timeDifference)

    const [startMinute, endMinute] = goal.timeLimit.split('-').map(toMinuteOfDay)
    const currentMinute = getMinuteOfDay(db, userId)
    // The goal still accepts check-ins during the last minute.
    const isOpen = startMinute <= currentMinute && currentMinute <= endMinute
    if (!isOpen) throwRejection('不在打卡时间段')
    const today = getToday(db, userId)
    if (checkIns.has(today)) throwRejection('今日已打卡')
    checkIns.set(today, db.now())

    // Users who may not write in the circle can still check in.
    const canPost = !isMuted(call) && !isBlacklisted(call)
    if (postsCheckIns && canPost) postCheckIn(db, goal, userId, checkIns.size)
    return true
  },

  /** The days of a period on which the user has checked in, and the day of the user's first check-in. */
  getClockLog(call) {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const checkIns = getUserCheckIns(getRequestedGoal(call), userId)
    const days = [...checkIns.keys()].sort((a, b) => a - b)
    if (days.length === 0) return { minClockDate: undefined, clockDate: undefined }
    const startDay = parseDay(db, fields.startTime, userId)
    const endDay = parseDay(db, fields.endTime, userId)
    const daysInPeriod = days.filter((day) => day >= startDay && day <= endDay)
    return { minClockDate: toDayNumber(days[0]), clockDate: daysInPeriod.map(toDayNumber) }
  },
})

const getRequestedGoal = ({ db, fields }: Call): Goal =>
  getGoals(db).find(({ id }) => id === Number(fields.id)) ?? throwRejection('目标不存在')

/** Returns the times of the user's check-ins by day. If the user hasn't chosen the goal, there are none. */
const getUserCheckIns = ({ participants }: Goal, userId: number): Participation['checkIns'] =>
  participants.get(userId)?.checkIns ?? new Map()

const countParticipants = ({ seedRanking, participants }: Goal) => seedRanking.length + participants.size

function postCheckIn(db: Database, goal: Goal, userId: number, dayCount: number) {
  const content = `坚持「${goal.title}」第${dayCount}天。`
  const topic = { id: goal.id, name: goal.title, picture: goal.picture }
  publishPost(db, { userId, forumId: FORUM.GOAL, content, topic })
}

function toGoalRow({ user, origin }: Call, goal: Goal) {
  const rules = `- 打卡时间：${goal.timeLimit}\n- 每天打卡一次，得${POINTS_PER_DAY}积分`
  return {
    id: goal.id,
    title: goal.title,
    totalCount: countParticipants(goal),
    added: user !== undefined && goal.participants.has(user.userId),
    lightImgPath: goal.picture,
    grayImgPath: goal.picture,
    content: toHtml(`${goal.text}\n${rules}`, origin),
  }
}

/** Converts `08:05` to 485, the minute of the day. */
function toMinuteOfDay(time: string): number {
  const [hours, minutes] = time.split(':').map(Number)
  return hours * 60 + minutes
}

/**
 * Converts `06:30` to 6.3, and `06:05` to 6.05. In this format, which the app expects, the two digits of the minute are
 * the decimals.
 */
const toClockNumber = (time: string) => Number(time.replace(':', '.'))

/** Converts the day 2024-05-05 to the number 20240505. */
const toDayNumber = (day: Day) => Number(formatDay(day).replaceAll('-', ''))
