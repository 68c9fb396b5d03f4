import { dateText, dayOf, minuteOfDay, noteZone, today, type Day } from '../database/plans/days'
import { goals, type Goal } from './goals'
import { conduct, isMuted } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { publishPost } from '../database/circle/posts'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { toHtml } from '../database/lessons/toHtml'

/** Goals are older than plans: users choose them from a fixed list, and check in once a day. */

const POINTS_PER_DAY = 2

export default defineEndpoints({
  getGoalList: (call) => goals(call.db).map((goal) => toGoalRow(call, goal)),

  getGoalDetail: (call) => toGoalRow(call, findGoal(call)),

  addGoal: (call) => {
    if (findParticipant(call)) rejectRequest('您正在坚持这个目标')
    const participant = { postsCheckIns: call.fields.postRight === '1', checkIns: new Map() }
    findGoal(call).participants.set(call.requireUser().userId, participant)
    return true
  },

  deleteGoal: (call) => {
    const isDeleted = findGoal(call).participants.delete(call.requireUser().userId)
    return isDeleted || rejectRequest('您还没有添加该目标')
  },

  getRankDetail: (call) => {
    const goal = findGoal(call)
    const checkIns = findParticipant(call)?.checkIns
    const updateTime = checkIns?.get(today(call.db, call.requireUser().userId))
    const dayCount = checkIns?.size ?? 0
    const [startTime, endTime] = goal.timeLimit.split('-').map((time) => Number(time.replace(':', '.')))
    return {
      goalId: goal.id,
      lightImgPath: goal.picture,
      totalCount: toGoalRow(call, goal).totalCount,
      timeLimit: goal.timeLimit,
      startTime,
      endTime,
      clockInState: updateTime !== undefined,
      updateTime: inMilliseconds(updateTime),
      accumulatedDay: dayCount,
      accumulatedPoint: dayCount * POINTS_PER_DAY,
    }
  },

  getRankList: (call) => {
    const { db, fields } = call
    const { seedRanking, participants } = findGoal(call)
    const participantRows = [...participants].map(([userId, { checkIns }]) => {
      const { nickName, headImgUrl } = getPerson(db, userId)
      return { userId, nickName, headImgUrl, accumulatedDay: checkIns.size }
    })
    const ranking = [...seedRanking, ...participantRows].sort((a, b) => b.accumulatedDay - a.accumulatedDay)
    const ownRow = participantRows.find(({ userId }) => userId === call.user?.userId)
    return {
      userRankMap: ownRow ? { ...ownRow, rank: ranking.indexOf(ownRow) + 1 } : undefined,
      rankList: paginate(ranking, fields.pageNumber, fields.pageSize),
    }
  },

  submitClock: (call) => {
    const { db } = call
    const { userId } = call.requireUser()
    const { id, title, picture, timeLimit } = findGoal(call)
    const { checkIns, postsCheckIns } = findParticipant(call) ?? rejectRequest('请先添加该目标')
    noteZone(db, userId, call.fields.timeDifference)

    const [startMinute, endMinute] = timeLimit.split('-').map(parseMinutes)
    const minute = minuteOfDay(db, userId)
    if (minute < startMinute || minute > endMinute) rejectRequest('不在打卡时间段')
    if (checkIns.has(today(db, userId))) rejectRequest('今日已打卡')
    checkIns.set(today(db, userId), db.now())

    const mayPost = !isMuted(call) && !conduct(db).blacklist.has(userId)
    if (postsCheckIns && mayPost) {
      const content = `坚持「${title}」第${checkIns.size}天。`
      const about = { id, name: title, picture }
      publishPost(db, { userId, forumId: FORUM.SMALL_TARGET, content, about })
    }
    return true
  },

  getClockLog: (call) => {
    const { db, fields } = call
    const days = [...(findParticipant(call)?.checkIns.keys() ?? [])].sort((a, b) => a - b)
    if (!days.length) return { minClockDate: undefined, clockDate: undefined }
    const firstDay = dayOf(db, fields.startTime)
    const lastDay = dayOf(db, fields.endTime)
    const shownDays = days.filter((day) => day >= firstDay && day <= lastDay)
    return { minClockDate: toDayNumber(days[0]), clockDate: shownDays.map(toDayNumber) }
  },
})

const findGoal = ({ db, fields }: Call) =>
  goals(db).find(({ id }) => id === Number(fields.id)) ?? rejectRequest('目标不存在')
/** Returns the user's check-ins for the goal, or `undefined` if the user hasn't chosen it. */
const findParticipant = (call: Call) => findGoal(call).participants.get(call.requireUser().userId)

const toGoalRow = (
  { user, origin }: Call,
  { id, title, picture, seedRanking, participants, text, timeLimit }: Goal,
) => ({
  id,
  title,
  totalCount: seedRanking.length + participants.size,
  added: participants.has(user?.userId ?? 0),
  lightImgPath: picture,
  grayImgPath: picture,
  content: toHtml(`${text}\n- 打卡时间：${timeLimit}\n- 每天打卡一次，得${POINTS_PER_DAY}积分`, origin),
})

/** Converts `08:05` to the minute of the day. */
const parseMinutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** Such as 20240505. */
const toDayNumber = (day: Day) => Number(dateText(day).replaceAll('-', ''))
