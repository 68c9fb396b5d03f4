/** The learning tab of the home page, which shows the current day. */

import { expect, test } from 'vitest'
import { groupIntoSections } from '@/features/programme/dayRows'
import { formatDateAndTime } from '@/features/programme/home/dateTexts'
import { describeDay } from '@/features/programme/home/days'
import { describeCard } from '@/features/programme/home/describeCard'
import { createContent, createMeeting, NOON } from './contentFactory'

/**
 * The day itself names no subject. Homework with the status COMMENTED counts as done.
 */
const today = {
  id: 5,
  date: '2024-03-05',
  contents: [
    createContent({ id: 1, homeworkEnabled: true, completionStatus: 'COMPLETED' }),
    createMeeting({ id: 2, homeworkEnabled: true, homeworkStatus: 'COMMENTED' }),
    createContent({ id: 3 }),
  ],
}
/**
 * Subject A lists day 5, and that is how the day gets its subject.
 */
const overview = {
  subjects: [{ id: 'A', name: '科目一', growthDescription: '学会倾听', learningDays: [{ id: today.id }] }],
  learningDays: [{ id: 4, date: '2024-03-04' }, today], // Today is the second day.
}

test('a meeting has a section of its own, in which its homework needs no separate row', () => {
  const sections = groupIntoSections(today)
  const rowKeys = sections.map(({ rows }) => rows.map(({ key }) => key))
  // Each inner array is a section. The meeting stands between the lessons, so lesson 3 starts a
  // new section instead of joining lesson 1 and its homework.
  expect(rowKeys).toEqual([['1', '1-homework'], ['2'], ['3']])
})

test('the homework of a meeting counts as a task, but not the meeting itself', () => {
  // The tasks are lesson 1, its homework, the homework of meeting 2, and lesson 3. The first and the third are done.
  expect(describeDay(overview, today).taskProgress).toEqual({ completed: 2, total: 4 })
})

test('the heading contains the subject of the day', () => {
  // The heading uses the subject's growthDescription, and its name goes into the subheading.
  expect(describeDay(overview, today)).toMatchObject({
    heading: '第2天 · 学会倾听',
    subheading: '科目一 · 3月5日 周二',
  })
})

test('the heading contains only the day if the day has no subject', () => {
  // Subject A still lists this day, but the explicit null takes precedence over that and over the
  // leftover subjectName.
  const dayWithoutSubject = { ...today, subjectId: null, subjectName: 'ignored' }
  expect(describeDay(overview, dayWithoutSubject)).toMatchObject({ heading: '第2天', subheading: '3月5日 周二' })
})

test('dates and times are those in China, also on a phone abroad', () => {
  // China is eight hours ahead of UTC, so 16:00 on March 5 is 00:00 on March 6 there.
  const MIDNIGHT_IN_CHINA = '2024-03-05T16:00:00Z'
  expect(formatDateAndTime(MIDNIGHT_IN_CHINA)).toBe('3月6日 周三 00:00')
  const lesson = createContent({ openAt: MIDNIGHT_IN_CHINA })
  const card = describeCard({ content: lesson, homework: false }, { activityId: 7, studentId: 9, now: NOON })
  // Taking the date from the UTC time would give 03-05 here.
  expect(card.subtitle).toBe('今日课程 · 03-06开放')
})
