import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { getModeration, isMuted } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { publishPost } from '../database/circle/posts'
import { toHtml } from '../database/lessons/toHtml'
import { formatDay, getMinuteOfDay, getToday, parseDay, storeTimeZone, type Day } from '../database/plans/days'
import { getGoals, type Goal, type Participant } from './goals'

/** Goals, which are older than plans: choosing them, checking in, and rankings. */

const POINTS_PER_DAY = 2

export default defineEndpoints({
  getGoalList: (call) => getGoals(call.db).map((goal) => toGoalRow(call, goal)),

  getGoalDetail: (call) => toGoalRow(call, getRequestedGoal(call)),

  addGoal: (call) => {
    if (findOwnParticipation(call)) rejectRequest('您正在坚持这个目标')
    const participant: Participant = { postsCheckIns: call.fields.postRight === '1', checkIns: new Map() }
    getRequestedGoal(call).participants.set(call.requireUser().userId, participant)
    return true
  },

  deleteGoal: (call) => {
    const wasAdded = getRequestedGoal(call).participants.delete(call.requireUser().userId)
    if (!wasAdded) rejectRequest('您还没有添加该目标')
    return true
  },

  /** The user's progress with a goal. */
  getRankDetail: (call) => {
    const goal = getRequestedGoal(call)
    const checkIns: Participant['checkIns'] = findOwnParticipation(call)?.checkIns ?? new Map()
    const checkInTime = checkIns.get(getToday(call.db, call.requireUser().userId))
    const [startTime, endTime] = goal.timeLimit.split('-').map(toDecimalTime)
    return {
      goalId: goal.id,
      lightImgPath: goal.picture,
      totalCount: countParticipants(goal),
      timeLimit: goal.timeLimit,
      startTime,
      endTime,
      clockInState: checkInTime !== undefined,
      updateTime: inMilliseconds(checkInTime),
      accumulatedDay: checkIns.size,
      accumulatedPoint: checkIns.size * POINTS_PER_DAY,
    }
  },

  getRankList: (call) => {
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

  submitClock: (call) => {
    const { db } = call
    const { userId } = call.requireUser()
    const goal = getRequestedGoal(call)
    const { checkIns, postsCheckIns } = findOwnParticipation(call) ?? rejectRequest('请先添加该目标')
    storeTimeZone(db, userId, call.fields.timeDifference)

    const [startMinute, endMinute] = goal.timeLimit.split('-').map(toMinuteOfDay)
    const currentMinute = getMinuteOfDay(db, userId)
    if (currentMinute < startMinute || currentMinute > endMinute) rejectRequest('不在打卡时间段')
    const today = getToday(db, userId)
    if (checkIns.has(today)) rejectRequest('今日已打卡')
    checkIns.set(today, db.now())

    const canPost = !isMuted(call) && !getModeration(db).blacklist.has(userId)
    if (postsCheckIns && canPost) {
      const content = `坚持「${goal.title}」第${checkIns.size}天。`
      const topic = { id: goal.id, name: goal.title, picture: goal.picture }
      publishPost(db, { userId, forumId: FORUM.GOAL, content, topic })
    }
    return true
  },

  /** The days on which the user has checked in. */
  getClockLog: (call) => {
    const { db, fields } = call
    const days = [...(findOwnParticipation(call)?.checkIns.keys() ?? [])].sort((a, b) => a - b)
    if (days.length === 0) return { minClockDate: undefined, clockDate: undefined }
    const startDay = parseDay(db, fields.startTime)
    const endDay = parseDay(db, fields.endTime)
    const daysInPeriod = days.filter((day) => day >= startDay && day <= endDay)
    return { minClockDate: toDayNumber(days[0]), clockDate: daysInPeriod.map(toDayNumber) }
  },
})

const getRequestedGoal = ({ db, fields }: Call): Goal =>
  getGoals(db).find(({ id }) => id === Number(fields.id)) ?? rejectRequest('目标不存在')

/** Returns `undefined` if the user hasn't chosen the requested goal. */
const findOwnParticipation = (call: Call): Participant | undefined =>
  getRequestedGoal(call).participants.get(call.requireUser().userId)

const countParticipants = ({ seedRanking, participants }: Goal) => seedRanking.length + participants.size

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

/** Converts `06:30` to 6.3. The platform's server sends times in this format, too. */
const toDecimalTime = (time: string) => Number(time.replace(':', '.'))

/** Converts the day 2024-05-05 to the number 20240505. */
const toDayNumber = (day: Day) => Number(formatDay(day).replaceAll('-', ''))
