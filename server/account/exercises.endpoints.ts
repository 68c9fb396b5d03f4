/**
 * What coaches see of their trainees' speaking exercises. In the names of endpoints and fields, an exercise is a
 * "training".
 */

import { EXERCISE_TYPE } from '../../src/apis/records/coachExercises'
import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { hasRole, requireRole } from '../database/account/roles'
import { getPerson } from '../database/circle/people'
import { getExercises, type Exercise } from './exercises'

export default defineEndpoints({
  /** Whether the user can see the exercises of each type: `oneMinute` and `story`. */
  loadCoachPermission: ({ db, requireUser }) => {
    const isCoach = hasRole(db, requireUser().userId, 'coach')
    return { oneMinute: isCoach, story: isCoach }
  },

  /** The coach's trainees, with the number of their exercises. */
  getTrainList: (call) => {
    const { nickname: nameQuery = '', pageIndex, pageSize } = call.fields
    const allExercises = getRequestedExercises(call)
    const traineeIds = [...new Set(allExercises.map(({ userId }) => userId))]
    const trainees = traineeIds
      .map((userId) => getPerson(call.db, userId))
      .filter(({ nickName }) => nickName.includes(nameQuery))

    const rows = trainees.map(({ userId, nickName, headImgUrl }) => {
      const exercisesOfTrainee = allExercises.filter((exercise) => exercise.userId === userId)
      const [latestExercise] = exercisesOfTrainee
      return {
        id: userId,
        userId,
        nickname: nickName,
        headimgurl: headImgUrl,
        numberTimes: exercisesOfTrainee.length,
        createTime: sendAsMilliseconds(latestExercise.createdAt),
      }
    })
    return {
      numberPeople: rows.length,
      numberTimes: sumBy(rows, ({ numberTimes }) => numberTimes),
      trainUserVOList: paginate(rows, pageIndex, pageSize),
    }
  },

  /** The exercises of one trainee. */
  userTrainingDetail: (call) => {
    const { userCode, pageIndex, pageSize } = call.fields
    const traineeId = Number(userCode)
    const exercisesOfTrainee = getRequestedExercises(call).filter(({ userId }) => userId === traineeId)
    return paginate(exercisesOfTrainee, pageIndex, pageSize).map(
      ({ id, type, durationSeconds, createdAt, postId }) => ({
        id,
        type,
        postId: postId ?? 0, // 0 if the trainee hasn't handed in homework.
        trainingDuration: formatExerciseTime(durationSeconds),
        createTime: sendAsMilliseconds(createdAt),
      }),
    )
  },
})

/**
 * Returns the exercises of the coach's trainees, the latest first. The app can ask for those of one type with the
 * field `trainType`.
 */
function getRequestedExercises(call: Call): Exercise[] {
  const coach = requireRole(call, 'coach')
  const requestedType = Number(call.fields.trainType ?? EXERCISE_TYPE.ALL)
  return getExercises(call.db)
    .filter(({ coachId }) => coachId === coach.userId)
    .filter(({ type }) => requestedType === EXERCISE_TYPE.ALL || type === requestedType)
    .sort((a, b) => b.createdAt - a.createdAt)
}

/** Returns `2分5秒` for 125 seconds, and `50秒` for 50. */
function formatExerciseTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  const minuteText = minutes > 0 ? `${minutes}分` : ''
  return `${minuteText}${seconds % 60}秒`
}
