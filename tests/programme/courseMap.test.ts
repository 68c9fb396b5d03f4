/*
 * Checks how a course is laid out and worded: how days are grouped under subjects, which rows and
 * tasks a day has, and what a row says on a card and on the map. Small builders create the
 * subjects and days, and the content items are set around a fixed noon, which is also passed as
 * the current time. The table of rows sends each item through both descriptions, so their
 * differences stand side by side.
 */
import { describe, expect, test } from 'vitest'
import type { ZarvicContent, ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { formatDayRange, describeToday } from '@/features/programme/home/days'
import { describeCard } from '@/features/programme/home/describeCard'
import { describeMapRow } from '@/features/programme/home/describeMapRow'
import { zarvicLearningSections } from '@/features/programme/dayRows'
import { zarvicCourseStructure } from '@/features/programme/structure'
import { at, content, meeting, NOON } from './contents'

const subject = (id: string, ...days: number[]): ZarvicSubject => ({
  id,
  name: id,
  learningDays: days.map((id) => ({ id })),
})
/**
 * The date is made from the id, so only ids from 1 to 9 give a valid one. Day 5 is the day of the
 * shared content items.
 */
const day = (id: number, more: Partial<ZarvicLearningDay> = {}) => ({ id, date: `2024-03-0${id}`, ...more })

describe('the structure', () => {
  // The expected text lists the nodes in order, with `+` for a subject that continues. In the
  // first case, day 3 says null and leaves subject A, although A lists it. Days 1 and 2 thus form
  // the first part of A, day 4 belongs to B despite the spaces around its id, and day 5 continues
  // A. The ids '7' and 7 count as the same.
  test.each<[string, ZarvicSubject[], ZarvicLearningDay[], string]>([
    [
      'a subject comes back, and a day says null although it is listed',
      [subject('A', 1, 2, 3, 5), subject('B'), subject('C')],
      [day(5), day(1), day(2), day(3, { subjectId: null }), day(4, { subjectId: ' B ' })],
      'subject:A:1 day:3 subject:B:4 subject:A:5+ subject:C:empty',
    ],
    [
      'an empty subject stands before a later one',
      [subject('A', 2), subject('B'), subject('C', 1)],
      [day(1), day(2)],
      'subject:B:empty subject:C:1 subject:A:2',
    ],
    [
      'or behind the last earlier one',
      [subject('A', 1), subject('B')],
      [day(1), day(2)],
      'subject:A:1 subject:B:empty day:2',
    ],
    ['two subjects with one id', [subject('7'), { id: 7, name: 'x' }], [], 'error'],
    ['a day of an unknown subject', [subject('A')], [day(1, { subjectId: 9 })], 'error'],
    ['a day that two subjects list', [subject('A', 1), subject('B', 1)], [day(1)], 'error'],
  ])('%s', (_, subjects, learningDays, expected) => {
    const { flowNodes, error } = zarvicCourseStructure({ subjects, learningDays })
    const keys = flowNodes.map((node) => node.nodeKey + (node.kind === 'subject' && node.continuation ? '+' : ''))
    expect(error ? 'error' : keys.join(' ')).toBe(expected)
  })
  test('ranges of days', () => {
    // Consecutive days are joined as a range, while 2 and 5 are listed one by one. Without days
    // there is no text at all, not even brackets.
    expect([[1, 2, 3], [2, 5], [4], []].map(formatDayRange)).toEqual([
      '（含第1~3学习日）',
      '（含第2、5学习日）',
      '（含第4学习日）',
      '',
    ])
  })
})

test('today: a meeting stands alone, and only its homework is a task', () => {
  // The four tasks are lesson 1, its homework, the meeting's homework and lesson 3. Two are
  // completed: lesson 1, and the meeting's homework, which has a comment. The meeting itself is
  // not counted.
  const contents = [
    content({ id: 1, homeworkEnabled: true, completionStatus: 'COMPLETED' }),
    { ...meeting(), id: 2, homeworkEnabled: true, homeworkStatus: 'COMMENTED' as const },
    content({ id: 3 }),
  ]
  const today = day(5, { contents })
  const overview = {
    subjects: [{ ...subject('科目一', 5), growthDescription: '学会倾听' }],
    learningDays: [day(4), today],
  }
  expect(zarvicLearningSections(today).map(({ rows }) => rows.map(({ key }) => key))).toEqual([
    ['1', '1-homework'],
    ['2'],
    ['3'],
  ])
  // The day's number is its place among the learning days, so day 5 is the second day here.
  expect(describeToday(overview, today)).toMatchObject({
    heading: '第2天 · 学会倾听',
    subheading: '科目一 · 3月5日 周二',
    tasks: { completed: 2, total: 4 },
  })
  // Null takes precedence over the subject that lists the day and over `subjectName`, so neither
  // the growth description nor a subject's name appears.
  expect(describeToday(overview, { ...today, subjectId: null, subjectName: 'x' })).toMatchObject({
    heading: '第2天',
    subheading: '3月5日 周二',
  })
})

const context = { activityId: 7, studentId: 9, now: NOON }
const TOMORROW = at('12:00', '03-06')

// The columns are the changed fields, whether the row is the homework, the text on the card, the
// text on the map, and whether the row can be opened. The last case shows that the opening time
// comes first: even submitted homework stays closed until its day.
test.each<[Partial<ZarvicContent>, boolean, card: string, map: string, canOpen: boolean]>([
  [{}, false, '去学习', '去学习', true],
  [{ completionStatus: 'IN_PROGRESS' }, false, '去学习', '继续学习', true],
  [{ completionStatus: 'COMPLETED' }, false, '已完成', '已完成', true],
  [{ openAt: TOMORROW }, false, '待学习', '待开放', false],
  [{ resourceId: undefined }, false, '待配置', '去学习', false],
  [{ type: 'FINAL_EXAM', resourceType: 'EXAM' }, false, '进入考试', '去学习', true],
  [{ homeworkStatus: 'DRAFT' }, true, '继续填写', '继续填写', true],
  [{ homeworkStatus: 'COMMENTED' }, true, '已点评', '已点评', true],
  [{ homeworkStatus: 'SUBMITTED', openAt: TOMORROW }, true, '尚未开放', '待开放', false],
])('the row of %j, homework %s', (more, homework, card, map, canOpen) => {
  // Homework is enabled in each case, so `homework` alone decides which of the item's two rows is
  // described.
  const row = { content: content({ homeworkEnabled: true, ...more }), homework }
  expect(describeCard(row, context)).toMatchObject({ action: card, canOpen })
  expect(describeMapRow(row, context, {}, false)).toMatchObject({ action: map, canOpen })
})

test('what only the map says', () => {
  const look = (one: ZarvicContent, alone = false, status?: 'LOCKED') =>
    describeMapRow({ content: one, homework: false }, context, { status }, alone)
  const intake = content({ type: 'INTAKE_QUESTIONNAIRE', resourceType: 'QUESTIONNAIRE', completionStatus: 'COMPLETED' })
  // It is noon, so the first two meetings are still to come, in the evening and in the afternoon.
  // The third began at 11:00 and lasts until 21:00.
  expect(['19:30', '14:00', '11:00'].map((time) => look(meeting(at(time))).action)).toEqual([
    '今晚19:30',
    '今天14:00',
    '会议进行中',
  ])
  // The same completed questionnaire is described twice. Alone, it offers the profile and has no
  // check mark; among other rows, it looks like any completed item.
  expect(look(intake, true)).toMatchObject({ action: '查看档案', hasCheckMark: false, type: '' })
  expect(look(intake)).toMatchObject({ action: '已完成', hasCheckMark: true, type: '学习信息问卷' })
  // The lock wins over the time: this lesson has been open since 06:00.
  expect(look(content(), true, 'LOCKED')).toMatchObject({ action: '未解锁', canOpen: false })
  expect(look(content({ type: 'REFRAME_TRAINING' }))).toMatchObject({ title: '转念训练', type: '' })
})
