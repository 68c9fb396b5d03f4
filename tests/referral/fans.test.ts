import { describe, expect, test } from 'vitest'
import { FAN_SORT } from '@/apis/records/referral'
import { changeSorting, getPhonePlaceholder, NEWEST_FIRST } from '@/features/referral/fans'

describe('a tap on an option for sorting', () => {
  test('reverses the order if the option was already selected', () => {
    const oldestFirst = changeSorting(FAN_SORT.TIME, NEWEST_FIRST)
    expect(oldestFirst).toEqual({ type: FAN_SORT.TIME, orderby: 'asc' })
    expect(changeSorting(FAN_SORT.TIME, oldestFirst)).toEqual(NEWEST_FIRST)
  })

  test('selects another option in descending order', () => {
    const oldestFirst = changeSorting(FAN_SORT.TIME, NEWEST_FIRST)
    expect(changeSorting(FAN_SORT.SPENDING, oldestFirst)).toEqual({ type: FAN_SORT.SPENDING, orderby: 'desc' })
  })

  test('never reverses the order of phone numbers', () => {
    const byPhone = changeSorting(FAN_SORT.PHONE, NEWEST_FIRST)
    expect(byPhone).toEqual({ type: FAN_SORT.PHONE, orderby: 'desc' })
    expect(changeSorting(FAN_SORT.PHONE, byPhone)).toBe(byPhone)
  })
})

describe('the phone number of a fan', () => {
  const FAN = { id: 7, userId: 7, telephone: '13800001000', otherCanSeetelephone: 1 }

  test('is shown if both the platform and the fan allow it', () => {
    expect(getPhonePlaceholder(FAN, true)).toBe('')
  })

  test.each([
    { reason: 'the platform does not allow it', fan: FAN, canSeePhones: false, placeholder: 'ID:7' },
    {
      reason: 'the fan does not allow it',
      fan: { ...FAN, otherCanSeetelephone: 0 },
      canSeePhones: true,
      placeholder: '电话：未授权',
    },
    { reason: 'the fan has none', fan: { ...FAN, telephone: '' }, canSeePhones: true, placeholder: '电话：暂无' },
  ])('is replaced by $placeholder if $reason', ({ fan, canSeePhones, placeholder }) => {
    expect(getPhonePlaceholder(fan, canSeePhones)).toBe(placeholder)
  })
})
