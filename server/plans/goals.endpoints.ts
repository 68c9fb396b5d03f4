import { dateText, dayOf, minuteOfDay, noteZone, today, type Day } from '../world/plans/days'
import { goals, type Goal } from './goals'
import { conduct, isMuted } from '../world/circle/conduct'
import { FORUM } from '../world/circle/forums'
import { personOf } from '../world/circle/people'
import { publishPost } from '../world/circle/posts'
import { family, pageOf, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'
import { html } from '../world/lessons/texts/html'

const POINTS_A_DAY = 2

const goalOf = ({ world, fields }: Call) =>
  goals(world).find(({ id }) => id === Number(fields.id)) ?? refuse(1, '目标不存在')
const keeperOf = (call: Call) => goalOf(call).keepers.get(call.me().userId)

const rowOf = ({ member, origin }: Call, { id, title, picture, crowd, keepers, text, timeLimit }: Goal) => ({
  id,
  title,
  totalCount: crowd.length + keepers.size,
  added: keepers.has(member?.userId ?? 0),
  lightImgPath: picture,
  grayImgPath: picture,
  content: html(`${text}\n- 打卡时间：${timeLimit}\n- 每天打卡一次，得${POINTS_A_DAY}积分`, origin),
})

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
const digitsOf = (day: Day) => Number(dateText(day).replaceAll('-', ''))

export default family({
  getGoalList: (call) => goals(call.world).map((goal) => rowOf(call, goal)),

  getGoalDetail: (call) => rowOf(call, goalOf(call)),

  addGoal: (call) => {
    if (keeperOf(call)) refuse(1, '您正在坚持这个目标')
    goalOf(call).keepers.set(call.me().userId, { posts: call.fields.postRight === '1', clocked: new Map() })
    return true
  },

  deleteGoal: (call) => goalOf(call).keepers.delete(call.me().userId) || refuse(1, '您还没有添加该目标'),

  getRankDetail: (call) => {
    const goal = goalOf(call)
    const clocked = keeperOf(call)?.clocked
    const updateTime = clocked?.get(today(call.world, call.me().userId))
    const days = clocked?.size ?? 0
    const [startTime, endTime] = goal.timeLimit.split('-').map((time) => Number(time.replace(':', '.')))
    return {
      goalId: goal.id,
      lightImgPath: goal.picture,
      totalCount: rowOf(call, goal).totalCount,
      timeLimit: goal.timeLimit,
      startTime,
      endTime,
      clockInState: updateTime !== undefined,
      updateTime: inMs(updateTime),
      accumulatedDay: days,
      accumulatedPoint: days * POINTS_A_DAY,
    }
  },

  getRankList: (call) => {
    const { world, fields } = call
    const { crowd, keepers } = goalOf(call)
    const members = [...keepers].map(([userId, { clocked }]) => {
      const { nickName, headImgUrl } = personOf(world, userId)
      return { userId, nickName, headImgUrl, accumulatedDay: clocked.size }
    })
    const all = [...crowd, ...members].sort((a, b) => b.accumulatedDay - a.accumulatedDay)
    const own = members.find(({ userId }) => userId === call.member?.userId)
    return {
      userRankMap: own ? { ...own, rank: all.indexOf(own) + 1 } : undefined,
      rankList: pageOf(all, fields.pageNumber, fields.pageSize),
    }
  },

  submitClock: (call) => {
    const { world } = call
    const { userId } = call.me()
    const { id, title, picture, timeLimit } = goalOf(call)
    const { clocked, posts } = keeperOf(call) ?? refuse(1, '请先添加该目标')
    noteZone(world, userId, call.fields.timeDifference)
    const [from, until] = timeLimit.split('-').map(minutesOf)
    const minute = minuteOfDay(world, userId)
    if (minute < from || minute > until) refuse(1, '不在打卡时间段')
    if (clocked.has(today(world, userId))) refuse(1, '今日已打卡')
    clocked.set(today(world, userId), world.now())
    if (posts && !isMuted(call) && !conduct(world).blacklist.has(userId)) {
      const about = { type: 0, id, name: title, picture, learners: 0 }
      publishPost(world, {
        userId,
        forumId: FORUM.SMALL_TARGET,
        content: `坚持「${title}」第${clocked.size}天。`,
        about,
      })
    }
    return true
  },

  getClockLog: (call) => {
    const { world, fields } = call
    const days = [...(keeperOf(call)?.clocked.keys() ?? [])].sort((a, b) => a - b)
    if (!days.length) return { minClockDate: undefined, clockDate: undefined }
    const shown = days.filter((day) => day >= dayOf(world, fields.startTime) && day <= dayOf(world, fields.endTime))
    return { minClockDate: digitsOf(days[0]), clockDate: shown.map(digitsOf) }
  },
})
