import { describe, expect, test } from 'vitest'
import { EXAM_KIND, EXAM_MODE, EXAM_STATE } from '@/apis/records/exams'
import { getInitialItemIds, getTotals } from '@/features/exams/registration/examItems'
import { getMainButton } from '@/features/exams/registration/examStatus'
import { getResultActions } from '@/features/exams/result'

/** What the pages offer, depending on the user's progress in an exam. */

const { ITEMS, ONLINE } = EXAM_KIND
const { OPEN, OPEN_WITHOUT_VOUCHER, REGISTERED, PASSED, CERTIFIED } = EXAM_STATE

test.each([
  {
    exam: 'the online exam',
    activityType: ONLINE,
    examState: OPEN_WITHOUT_VOUCHER,
    text: '立即报名',
    action: 'register',
  },
  { exam: 'the online exam', activityType: ONLINE, examState: PASSED, text: '查看证书', action: 'openResult' },
  { exam: 'the online exam', activityType: ONLINE, examState: CERTIFIED, text: '查看证书', action: 'openCertificate' },
  {
    exam: 'an exam elsewhere',
    activityType: ITEMS,
    examState: OPEN_WITHOUT_VOUCHER,
    text: '立即报名',
    action: 'register',
  },
  { exam: 'an exam elsewhere', activityType: ITEMS, examState: REGISTERED, text: '已报名', action: undefined },
  { exam: 'an exam elsewhere', activityType: ITEMS, examState: PASSED, text: '', action: undefined },
])('the button for $exam in state $examState is "$text"', ({ activityType, examState, text, action }) => {
  expect(getMainButton({ activityType, examState })).toEqual({ text, action })
})

describe('after an exam, the user can', () => {
  test.each([
    { mode: EXAM_MODE.FORMAL, hasPassed: true, wrongCount: 1, actions: ['claim'] },
    { mode: EXAM_MODE.FORMAL, hasPassed: false, wrongCount: 1, actions: ['review', 'retake'] },
    { mode: EXAM_MODE.MOCK, hasPassed: true, wrongCount: 0, actions: ['retake'] },
    { mode: EXAM_MODE.MOCK, hasPassed: true, wrongCount: 1, actions: ['review', 'retake'] },
  ])('$actions (mode $mode, passed: $hasPassed, wrong answers: $wrongCount)', (result) => {
    const wrongAnswers = Array.from({ length: result.wrongCount }, (_, index) => ({ id: index, type: 1 }))
    const response = { status: result.hasPassed, userExamQuestionList: wrongAnswers }
    expect(getResultActions(result.mode, response)).toEqual(result.actions)
  })
})

describe('the price of the registration', () => {
  test('has no rounding errors', () => {
    const items = [
      { itemId: 1, entryPrice: 0.1 },
      { itemId: 2, entryPrice: 0.2 },
    ]
    expect(getTotals(items).total, 'in cents').toBe(30)
  })

  test('is zero if the voucher is worth more than the item', () => {
    const item = { itemId: 1, entryPrice: 50, couponPrice: 80, scribingPrice: '99' }
    expect(getTotals([item])).toEqual({ total: 0, originalTotal: 9900 })
  })
})

describe('the item that is chosen when the form opens', () => {
  const BOUGHT_ITEM = { itemId: 1, examState: REGISTERED }
  const OPEN_ITEM = { itemId: 2, examState: OPEN }

  test('is the only item of the online exam, whatever its state', () => {
    expect(getInitialItemIds({ activityType: ONLINE, itemPriceList: [BOUGHT_ITEM, OPEN_ITEM] })).toEqual([1])
  })

  test('is the first one that the user can still buy', () => {
    expect(getInitialItemIds({ activityType: ITEMS, itemPriceList: [BOUGHT_ITEM, OPEN_ITEM] })).toEqual([2])
  })

  test('does not exist if the user has bought all items', () => {
    expect(getInitialItemIds({ activityType: ITEMS, itemPriceList: [BOUGHT_ITEM] })).toEqual([])
  })
})
