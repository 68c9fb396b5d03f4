/** Tests that the mock server's seed data of practical classes is consistent. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getPracticeRecords } from '../../server/database/practice/activities'
import { ROLE } from '../../server/database/practice/roles'

// Comparing sorted arrays, not sets, catches both a missing leader and a second one. With
// `groupCount` 3 the expected list is [1, 2, 3], so leaders of groups 1, 1 and 3 fail, and so does
// a leader whose group number is above 3.
test('each group of a class has one leader', () => {
  const { classes, students } = getPracticeRecords(new Database())
  for (const { id, name, activityId, groupCount } of classes) {
    const leaders = students.filter(({ classId, roleId }) => classId === id && roleId === ROLE.GROUP_LEADER)
    const ledGroups = leaders.map(({ groupNo }) => groupNo).sort((a, b) => a - b)
    const allGroups = Array.from({ length: groupCount }, (_, index) => index + 1)
    expect(ledGroups, `class ${name} of activity ${activityId}`).toEqual(allGroups)
  }
})
