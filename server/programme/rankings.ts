import type { Database } from '../core/database'
import { sumBy } from '../core/lists'
import { getClassStudents, getStudents, getPracticeRecords } from '../database/practice/activities'
import { ROLE } from '../database/practice/roles'
import { getPoints } from '../database/programme/ledger'
import type { Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'

/** The rankings of a period by points. Students and groups without points aren't ranked. */

export function getStudentRanking(db: Database, { activity }: Period) {
  const { ledger } = getStudyRecords(db)
  const rows = getStudents(db, activity.id)
    .filter(({ roleId }) => roleId !== ROLE.COACH)
    .map((student) => ({ student, points: getPoints(ledger, student) }))
  return rankByPoints(rows)
}

export function getGroupRanking(db: Database, { activity }: Period) {
  const classes = getPracticeRecords(db).classes.filter(({ activityId }) => activityId === activity.id)
  const groups = classes.flatMap(({ id: classId, name: className, groupCount }) => {
    const groupNumbers = Array.from({ length: groupCount }, (_, index) => index + 1)
    return groupNumbers.map((teamNo) => {
      const students = getClassStudents(db, classId).filter(({ groupNo }) => groupNo === teamNo)
      const points = sumBy(students, (student) => getPoints(getStudyRecords(db).ledger, student))
      return {
        id: `${classId}:${teamNo}`,
        classId,
        className,
        teamNo,
        name: teamNo,
        memberCount: students.length,
        points,
      }
    })
  })
  return rankByPoints(groups)
}

/** Sorts the rows by their points, and adds a rank to each. Rows with equal points have the same rank. */
function rankByPoints<T extends { points: number }>(rows: T[]) {
  const sortedRows = rows.filter(({ points }) => points > 0).sort((a, b) => b.points - a.points)
  return sortedRows.map((row) => {
    const rank = sortedRows.findIndex(({ points }) => points === row.points) + 1
    return { ...row, rank }
  })
}
