import { sumOf } from '../core/rows'
import { callerAs, holds } from '../world/account/standing'
import { trainings, type Training } from './trainings'
import { personOf } from '../world/circle/people'
import { family, pageOf, type Call } from '../core/family'
import { inMs } from '../core/time'

/** The caller's trainees' trainings of the kind that is asked for, the newest first. */
function inCare(call: Call): Training[] {
  const { userId } = callerAs(call, 'coach')
  const kind = Number(call.fields.trainType)
  return trainings(call.world)
    .filter(({ coachId, type }) => coachId === userId && (!kind || type === kind))
    .sort((a, b) => b.time - a.time)
}

const lengthOf = (seconds: number) => `${seconds < 60 ? '' : `${Math.floor(seconds / 60)}分`}${seconds % 60}秒`

export default family({
  loadCoachPermission: ({ world, me }) => {
    const coaches = holds(world, me().userId, 'coach')
    return { oneMinute: coaches, story: coaches }
  },

  getTrainList: (call) => {
    const { nickname = '', pageIndex, pageSize } = call.fields
    const all = inCare(call)
    const rows = [...new Set(all.map(({ userId }) => userId))]
      .map((userId) => personOf(call.world, userId))
      .filter(({ nickName }) => nickName.includes(nickname))
      .map(({ userId, nickName, headImgUrl }) => {
        const own = all.filter((one) => one.userId === userId)
        const figures = { numberTimes: own.length, createTime: inMs(own[0].time) }
        return { id: userId, userId, nickname: nickName, headimgurl: headImgUrl, ...figures }
      })
    return {
      numberPeople: rows.length,
      numberTimes: sumOf(rows, ({ numberTimes }) => numberTimes),
      trainUserVOList: pageOf(rows, pageIndex, pageSize),
    }
  },

  userTrainingDetail: (call) => {
    const { userCode, pageIndex, pageSize } = call.fields
    const own = inCare(call).filter(({ userId }) => userId === Number(userCode))
    return pageOf(own, pageIndex, pageSize).map(({ id, type, seconds, time, postId = 0 }) => ({
      id,
      type,
      postId,
      trainingDuration: lengthOf(seconds),
      createTime: inMs(time),
    }))
  },
})
