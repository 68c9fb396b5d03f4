/*
 * Answers two requests about the runs of a strategy: one lists them, split into current and past,
 * and the other describes a single run to one of its students. Both derive their data on each call
 * from `world`, whose clock decides what is over and which day it is. The list also works without
 * a `member`, whereas the single run needs `me()`.
 */
import { DAY } from '../core/time'
import { endOf, ROLES, runOf, runs, strategies, studentIn, type Run } from '../world/practice/runs'
import { dayOf, itemsOfToday } from './timetable'
import { family, refuse } from '../core/family'
import { books } from '../world/programme/books'
import { pointsOf } from '../world/programme/ledger'

export default family({
  getOnlinePractice: ({ world, member, fields }) => {
    const strategy = strategies.find(({ id }) => id === Number(fields.strategyId)) ?? refuse(1, '实战班不存在')
    const own = runs(world).all.filter(({ strategyId }) => strategyId === strategy.id)
    const newestFirst = own.sort((a, b) => b.starts - a.starts)
    // A run counts as over from the exact moment `endOf` returns. The `endTime` in its row is one
    // `DAY` earlier, so a run can still be current after that time.
    const isOver = (run: Run) => endOf(run) <= world.now()
    const rowOf = (run: Run) => ({
      activityId: run.id,
      name: run.name,
      picture: run.picture,
      startTime: run.starts,
      endTime: endOf(run) - DAY,
      isStudent: Boolean(studentIn(world, run.id, member?.userId)),
    })
    // The sort is stable, so own runs move to the front and each group stays newest first: starts
    // 30 (other), 20 (own), 10 (own) become 20, 10, 30.
    return {
      strategyName: strategy.name,
      currentList: newestFirst
        .filter((run) => !isOver(run))
        .map(rowOf)
        .sort((a, b) => Number(b.isStudent) - Number(a.isStudent)),
      pastList: newestFirst.filter(isOver).map(rowOf),
    }
  },

  getPracticeMainList: ({ world, me, fields }) => {
    const run = runOf(world, fields.activiteId) ?? refuse(1, '活动不存在')
    const student = studentIn(world, run.id, me().userId) ?? refuse(1, '您还不是本期学员')
    return {
      activityName: run.name,
      strategyId: run.strategyId,
      day: dayOf(run, world.now()),
      totalDays: run.days,
      studentInfo: {
        activiteId: run.id,
        studentId: student.id,
        classId: student.classId,
        name: student.name,
        userImg: student.avatar,
        team: student.groupNo || undefined,
        integral: pointsOf(books(world).ledger, student),
        roleName: ROLES[student.roleId] ?? '学员',
      },
      todayList: itemsOfToday(run, world.now()),
    }
  },
})
