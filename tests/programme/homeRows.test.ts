import { describe, expect, test } from 'vitest'
import type { ZarvicContent } from '@/apis/records/programme'
import { describeCard } from '@/features/programme/home/describeCard'
import { describeMapRow } from '@/features/programme/home/describeMapRow'
import { createContent, createMeeting, getTime, NOON } from './contentFactory'

/** What the home page shows for a content item: as a card on the learning tab, and as a row of the course map. */

const context = { activityId: 7, studentId: 9, now: NOON }
const TOMORROW = getTime('12:00', '03-06')

interface RowCase {
  title: string
  fields: Partial<ZarvicContent>
  isHomework?: boolean
  cardAction: string
  mapAction: string
  canOpen: boolean
}

test.each<RowCase>([
  { title: 'a new lesson', fields: {}, cardAction: '去学习', mapAction: '去学习', canOpen: true },
  {
    title: 'a lesson that the student has started',
    fields: { completionStatus: 'IN_PROGRESS' },
    cardAction: '去学习',
    mapAction: '继续学习',
    canOpen: true,
  },
  {
    title: 'a completed lesson',
    fields: { completionStatus: 'COMPLETED' },
    cardAction: '已完成',
    mapAction: '已完成',
    canOpen: true,
  },
  {
    title: 'a lesson that opens tomorrow',
    fields: { openAt: TOMORROW },
    cardAction: '待学习',
    mapAction: '待开放',
    canOpen: false,
  },
  {
    title: 'a lesson without a resource',
    fields: { resourceId: undefined },
    cardAction: '待配置',
    mapAction: '去学习',
    canOpen: false,
  },
  {
    title: 'an exam',
    fields: { type: 'FINAL_EXAM', resourceType: 'EXAM' },
    cardAction: '进入考试',
    mapAction: '去学习',
    canOpen: true,
  },
  {
    title: 'homework with a draft',
    fields: { homeworkStatus: 'DRAFT' },
    isHomework: true,
    cardAction: '继续填写',
    mapAction: '继续填写',
    canOpen: true,
  },
  {
    title: 'homework with a comment of the coach',
    fields: { homeworkStatus: 'COMMENTED' },
    isHomework: true,
    cardAction: '已点评',
    mapAction: '已点评',
    canOpen: true,
  },
  {
    title: 'submitted homework whose lesson has been moved to tomorrow',
    fields: { homeworkStatus: 'SUBMITTED', openAt: TOMORROW },
    isHomework: true,
    cardAction: '尚未开放',
    mapAction: '待开放',
    canOpen: false,
  },
])('the home page shows the next step for $title', ({ fields, isHomework = false, cardAction, mapAction, canOpen }) => {
  const row = { content: createContent({ homeworkEnabled: true, ...fields }), homework: isHomework }
  expect(describeCard(row, context)).toMatchObject({ action: cardAction, canOpen })
  expect(describeMapRow(row, context, {}, false)).toMatchObject({ action: mapAction, canOpen })
})

describe('the course map', () => {
  const describeRow = (
    content: ZarvicContent,
    { isOutsideSubject = false, status }: { isOutsideSubject?: boolean; status?: 'LOCKED' } = {},
  ) => describeMapRow({ content, homework: false }, context, { status }, isOutsideSubject)

  test.each([
    { startTime: '19:30', action: '今晚19:30' },
    { startTime: '14:00', action: '今天14:00' },
    { startTime: '11:00', action: '会议进行中' },
  ])('says "$action" at noon for a meeting at $startTime', ({ startTime, action }) => {
    expect(describeRow(createMeeting(getTime(startTime))).action).toBe(action)
  })

  const submittedProfile = createContent({
    type: 'INTAKE_QUESTIONNAIRE',
    resourceType: 'QUESTIONNAIRE',
    completionStatus: 'COMPLETED',
  })
  test('opens the submitted profile as an archive on a day without a subject', () => {
    expect(describeRow(submittedProfile, { isOutsideSubject: true })).toMatchObject({
      action: '查看档案',
      hasCheckMark: false,
      type: '',
    })
  })
  test('shows the submitted profile as completed on a day of a subject', () => {
    expect(describeRow(submittedProfile)).toMatchObject({
      action: '已完成',
      hasCheckMark: true,
      type: '学习信息问卷',
    })
  })
  test('keeps an open lesson locked on a locked day', () => {
    const row = describeRow(createContent(), { isOutsideSubject: true, status: 'LOCKED' })
    expect(row).toMatchObject({ action: '未解锁', canOpen: false })
  })
  test('does not repeat the type of a reframe exercise that has no title', () => {
    expect(describeRow(createContent({ type: 'REFRAME_TRAINING' }))).toMatchObject({ title: '转念训练', type: '' })
  })
})
