/** The rankings by points in one period of the class programme. Students and groups without points aren't ranked. */

import type { Database } from '../core/database'
import { sumBy } from '../core/lists'
import { getClassStudents, getPracticeRecords, getStudents, type SchoolClass } from '../database/practice/activities'
import { isCoach } from '../database/practice/roles'
import { getPoints } from '../database/programme/ledger'
import type { Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'

export function getStudentRanking(db: Database, { activity }: Period) {
  const { ledger } = getStudyRecords(db)
  const students = getStudents(db, activity.id).filter((student) => !isCoach(student))
  return rankByPoints(students.map((student) => ({ student, points: getPoints(ledger, student) })))
}

export function getGroupRanking(db: Database, { activity }: Period) {
  const classes = getPracticeRecords(db).classes.filter(({ activityId }) => activityId === activity.id)
  return rankByPoints(classes.flatMap((schoolClass) => getGroupsWithPoints(db, schoolClass)))
}

/**
 * Returns the groups of a class with the points of their members. Coaches are in no group, so their points don't count.
 */
function getGroupsWithPoints(db: Database, { id: classId, name: className, groupCount }: SchoolClass) {
  const { ledger } = getStudyRecords(db)
  const classStudents = getClassStudents(db, classId)
  const groupNumbers = Array.from({ length: groupCount }, (_, index) => index + 1)
  return groupNumbers.map((groupNo) => {
    const members = classStudents.filter((student) => student.groupNo === groupNo)
    return {
      id: `${classId}:${groupNo}`,
      classId,
      className,
      // The app calls the number of a group `teamNo`. Groups have no names, so the number is sent as the name, too.
      teamNo: groupNo,
      name: groupNo,
      memberCount: members.length,
      points: sumBy(members, (student) => getPoints(ledger, student)),
    }
  })
}

/**
 * Leaves out rows without points, sorts the others, and adds a rank to each. Rows with equal points share a rank, and
 * the ranks after it are skipped: 1, 1, 3.
 */
function rankByPoints<T extends { points: number }>(rows: T[]) {
  const sortedRows = rows.filter(({ points }) => points > 0).sort((a, b) => b.points - a.points)
  return sortedRows.map((row) => {
    const firstIndexWithSamePoints = sortedRows.findIndex(({ points }) => points === row.points)
    return { ...row, rank: firstIndexWithSamePoints + 1 }
  })
}
