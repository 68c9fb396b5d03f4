/*
 * Feeds tables of raw field values to four formatting functions and compares the exact results.
 * The functions are called directly, without a page or a session. Rows with missing or unusable
 * input pin down the fallback, which is a text for fractions and messages but undefined for
 * medals.
 */
import { expect, test } from 'vitest'
import { MESSAGE_EVENT, MESSAGE_SOURCE } from '@/apis/records/circleMessages'
import { getLevelProgress } from '@/features/circle/honors/medals'
import { formatTipAmount } from '@/features/circle/tips/formatTipAmount'
import { describeMessageTarget } from '@/pages/cycle/messageCenter/messages'
import { formatPercentage } from '@/pages/cycle/personalInfo/profile'

/** Texts and numbers that the pages of the circle derive from the server's fields. */

test.each([
  { fraction: 0.07, expected: '7%' },
  { fraction: 0.1234, expected: '12.34%' },
  { fraction: '0.333', expected: '33.3%' },
  { fraction: undefined, expected: '0%' },
  { fraction: 'many', expected: '0%' },
])('the fraction $fraction is shown as $expected', ({ fraction, expected }) => {
  // A plain 0.07 * 100 gives 7.000000000000001 in floating point, so the exact text '7%' also
  // covers rounding.
  expect(formatPercentage(fraction)).toBe(expected)
})

test.each([
  { amount: 6, isInCoins: false, expected: '¥6' },
  { amount: 6.5, isInCoins: false, expected: '¥6.50' },
  { amount: '6.05', isInCoins: true, expected: '6.05Lumiq币' },
])('a tip of $amount (in coins: $isInCoins) is shown as $expected', ({ amount, isInCoins, expected }) => {
  expect(formatTipAmount(amount, isInCoins)).toBe(expected)
})

test.each([
  { title: 'a part of what the next level requires', required: 4, expected: 0.75 },
  { title: 'no progress once the highest level is reached', required: 3, expected: undefined },
  { title: 'no progress if the server sends no requirement', required: 0, expected: undefined },
])('a medal shows $title', ({ required, expected }) => {
  // The progress stays at 3, so only the requirement decides: 3 of 4 gives 0.75, while 3 of 3
  // gives undefined and not 1.
  expect(getLevelProgress({ medalPlan: 3, medalNorm: required })).toBe(expected)
})

const ABOUT_POST = 1
const ABOUT_COMMENT = 2
/**
 * Has to differ from the values of MESSAGE_SOURCE, because the last row expects an empty text for
 * a source that matches none.
 */
const UNKNOWN_SOURCE = 2
test.each([
  { type: MESSAGE_SOURCE.CIRCLE, resourceType: ABOUT_POST, expected: '帖子：字' },
  { type: MESSAGE_SOURCE.CIRCLE, resourceType: ABOUT_COMMENT, expected: '评论：字' },
  { type: MESSAGE_SOURCE.VIDEO, resourceType: ABOUT_POST, expected: '评论：字' },
  { type: UNKNOWN_SOURCE, resourceType: ABOUT_POST, expected: '' },
])(
  'a message with the type $type and the resource type $resourceType is about "$expected"',
  ({ type, resourceType, expected }) => {
    const message = { type, resourceType, contentType: MESSAGE_EVENT.POST_LIKED, resourceContent: '字' }
    expect(describeMessageTarget(message)).toBe(expected)
  },
)
