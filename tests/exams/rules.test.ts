/*
 * Checks the rules for exams with tables of inputs and results, without opening a page. The first
 * tests send serialized options through `parseQuestion`, then look at the marks, at the letters
 * that a tap leaves and at the answer that goes back. The others cover the steps after a result,
 * the main button of an exam, the totals and the items that are chosen at first.
 */
import { expect, test } from 'vitest'
import { chooseLetter, getChosenOptions, getMark, parseQuestion } from '@/features/exams/questions/question'
import { getInitialItemIds, getTotals } from '@/features/exams/registration/formRules'
import { getMainButton } from '@/features/exams/registration/examStatus'
import { getResultActions } from '@/features/exams/result'

const listed = (letters: string) => JSON.stringify([...letters].map((one) => ({ id: one.charCodeAt(0), label: one })))
const question = (type: number, right: string, chosen: string) =>
  parseQuestion({ id: 1, type, options: listed('ABCD'), answers: listed(right), userAnswers: listed(chosen) })

test.each([
  [2, 'AB', 'AC', 'right missed wrong plain'],
  [1, 'B', 'A', 'wrong right plain plain'],
  [1, 'B', '', 'plain plain plain plain'],
])('type %i with %s right and "%s" chosen is marked %s', (type, right, chosen, marks) => {
  expect([...'ABCD'].map((letter) => getMark(question(type, right, chosen), letter)).join(' ')).toBe(marks)
})

// With the types 1 and 3, the tapped letter becomes the whole answer. With type 2, a tap adds or
// removes it, and the letters stay sorted: C and then A gives "AC".
test.each([
  [1, 'A', 'C', 'C'],
  [3, 'A', 'A', 'A'],
  [2, 'C', 'A', 'AC'],
  [2, 'AC', 'C', 'A'],
])('type %i with %s chosen: a tap on %s leaves "%s"', (type, chosen, tapped, left) => {
  expect(chooseLetter(question(type, 'A', chosen), tapped).join('')).toBe(left)
})

test('ids count by value, and an answer goes back in the order of the letters', () => {
  // The option C has the number 67 as its id, while the answer has the string "67".
  const read = parseQuestion({ type: 2, options: listed('ABC'), answers: '[{"id":"67"}]', userAnswers: listed('CA') })
  expect(read.rightLetters).toEqual(['C'])
  expect(JSON.stringify(getChosenOptions(read))).toBe(listed('AC'))
})

test.each(['[{', '{}', '[null]', undefined])('options sent as %s are told as unreadable', (options) => {
  expect(() => parseQuestion({ type: 1, options })).toThrow('题目内容有误')
})

test.each([
  [2, true, 1, ['claim']],
  [1, true, 0, ['retake']],
  [1, true, 1, ['review', 'retake']],
  [2, false, 1, ['review', 'retake']],
])('paper %i, passed %s, with %i wrong offers %j', (mode, status, wrong, steps) => {
  expect(getResultActions(mode, { status, userExamQuestionList: Array(wrong).fill({ id: 1, type: 1 }) })).toEqual(steps)
})

// State 4 appears with both kinds, because the button depends on the kind as well as on the state.
test.each([
  [1, 2, { text: '立即报名', action: 'register' }],
  [1, 3, { text: '已报名' }],
  [1, 4, { text: '' }],
  [2, 4, { text: '查看证书', action: 'openResult' }],
  [2, 5, { text: '查看证书', action: 'openCertificate' }],
])('kind %i in state %i has the button %j', (activityType, examState, button) => {
  expect(getMainButton({ activityType, examState })).toEqual(button)
})

test('totals are exact, and a voucher takes no more than the price', () => {
  // The total is in hundredths. Adding 0.1 and 0.2 as floating-point numbers would give slightly
  // more than 0.3, but the result has to be exactly 30.
  expect(getTotals([0.1, 0.2].map((entryPrice) => ({ itemId: 1, entryPrice }))).total).toBe(30)
  // The voucher of 80 exceeds the price of 50, so the total stops at 0 instead of falling to -30.
  // The original price may be a string.
  expect(getTotals([{ itemId: 1, entryPrice: 50, couponPrice: 80, scribingPrice: '99' }])).toEqual({
    total: 0,
    originalTotal: 9900,
  })
})

test('the online exam starts with its first item, the other with the first that is open', () => {
  // Item 1 is in state 3 and item 2 in state 1.
  const itemPriceList = [3, 1].map((examState, place) => ({ itemId: place + 1, examState }))
  expect(getInitialItemIds({ activityType: 2, itemPriceList })).toEqual([1])
  expect(getInitialItemIds({ activityType: 1, itemPriceList })).toEqual([2])
  // Only item 1 is left, and it is not open, so nothing is chosen.
  expect(getInitialItemIds({ activityType: 1, itemPriceList: itemPriceList.slice(0, 1) })).toEqual([])
})
