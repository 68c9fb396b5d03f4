import { family } from '../core/family'
import { runOf, studentById } from './runs'
import { classShares } from './shares'

export default family({
  getPracticeShareList: ({ world, me }) => ({
    practiceShareList: classShares(world).flatMap(({ studentId, title, time }) => {
      const { userId, runId } = studentById(world, studentId)!
      if (userId !== me().userId) return []
      const practiceStage = runOf(world, runId)?.name
      return [{ shareTitle: title, practiceStage, transactionTime: time, studentId, activiteId: runId }]
    }),
  }),
})
