/** The learning tab of the home page, which shows the current day. */

import { expect, test } from 'vitest'
import { zarvicLearningSections } from '@/features/programme/dayRows'
import { describeToday } from '@/features/programme/home/days'
import { createContent, createMeeting } from './contentFactory'

const today = {
  id: 5,
  date: '2024-03-05',
  contents: [
    createContent({ id: 1, homeworkEnabled: true, completionStatus: 'COMPLETED' }),
    createMeeting({ id: 2, homeworkEnabled: true, homeworkStatus: 'COMMENTED' }),
    createContent({ id: 3 }),
  ],
}
const overview = {
  subjects: [{ id: 'A', name: '科目一', growthDescription: '学会倾听', learningDays: [{ id: today.id }] }],
  learningDays: [{ id: 4, date: '2024-03-04' }, today],
}

test('a meeting has a section of its own, in which its homework needs no separate row', () => {
  const sections = zarvicLearningSections(today)
  const rowKeys = sections.map(({ rows }) => rows.map(({ key }) => key))
  expect(rowKeys).toEqual([['1', '1-homework'], ['2'], ['3']])
})

test('the homework of a meeting counts as a task, but not the meeting itself', () => {
  // The tasks are lesson 1, its homework, the homework of meeting 2, and lesson 3. The first and the third are done.
  expect(describeToday(overview, today).tasks).toEqual({ completed: 2, total: 4 })
})

test('the heading contains the subject of the day', () => {
  expect(describeToday(overview, today)).toMatchObject({
    heading: '第2天 · 学会倾听',
    subheading: '科目一 · 3月5日 周二',
  })
})

test('the heading contains only the day if the day has no subject', () => {
  const dayWithoutSubject = { ...today, subjectId: null, subjectName: 'ignored' }
  expect(describeToday(overview, dayWithoutSubject)).toMatchObject({ heading: '第2天', subheading: '3月5日 周二' })
})
