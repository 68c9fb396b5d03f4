import { paginate, sumBy } from '../core/lists'
import { callerAs, holds } from '../database/account/standing'
import { trainings, type Training } from './trainings'
import { getPerson } from '../database/circle/people'
import { defineEndpoints, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'

/** Coaches see the trainings of their trainees. */

export default defineEndpoints({
  loadCoachPermission: ({ db, requireUser }) => {
    const isCoach = holds(db, requireUser().userId, 'coach')
    return { oneMinute: isCoach, story: isCoach }
  },

  getTrainList: (call) => {
    const { nickname = '', pageIndex, pageSize } = call.fields
    const allTrainings = getTrainings(call)
    const traineeIds = new Set(allTrainings.map(({ userId }) => userId))
    const rows = [...traineeIds]
      .map((userId) => getPerson(call.db, userId))
      .filter(({ nickName }) => nickName.includes(nickname))
      .map(({ userId, nickName, headImgUrl }) => {
        const ownTrainings = allTrainings.filter((training) => training.userId === userId)
        return {
          id: userId,
          userId,
          nickname: nickName,
          headimgurl: headImgUrl,
          numberTimes: ownTrainings.length,
          createTime: inMilliseconds(ownTrainings[0].time),
        }
      })
    return {
      numberPeople: rows.length,
      numberTimes: sumBy(rows, ({ numberTimes }) => numberTimes),
      trainUserVOList: paginate(rows, pageIndex, pageSize),
    }
  },

  userTrainingDetail: (call) => {
    const { userCode, pageIndex, pageSize } = call.fields
    const traineeTrainings = getTrainings(call).filter(({ userId }) => userId === Number(userCode))
    return paginate(traineeTrainings, pageIndex, pageSize).map(({ id, type, seconds, time, postId = 0 }) => ({
      id,
      type,
      postId,
      trainingDuration: formatTrainingTime(seconds),
      createTime: inMilliseconds(time),
    }))
  },
})

/** The trainings of the coach's trainees, the latest first. `trainType` can limit them to one type. */
function getTrainings(call: Call): Training[] {
  const { userId } = callerAs(call, 'coach')
  const requestedType = Number(call.fields.trainType)
  return trainings(call.db)
    .filter(({ coachId, type }) => coachId === userId && (!requestedType || type === requestedType))
    .sort((a, b) => b.time - a.time)
}

/** Such as `2分5秒`. */
const formatTrainingTime = (seconds: number) =>
  `${seconds < 60 ? '' : `${Math.floor(seconds / 60)}分`}${seconds % 60}秒`
