/** Tests how the list of the user's fans is sorted, and what it shows in place of a phone number. */

import { describe, expect, test } from 'vitest'
import { FAN_SORT } from '@/apis/records/referral'
import { getNextSorting, getPhonePlaceholder, NEWEST_FIRST } from '@/features/referral/fans'

describe('sort options', () => {
  // `as const` keeps the literal type of `'asc'`, which would otherwise widen to `string`.
  const OLDEST_FIRST = { type: FAN_SORT.TIME, orderby: 'asc' } as const

  test('a tap on the selected sort option reverses the order', () => {
    // Two taps lead back to the start: from newest first to oldest first, and from there to newest
    // first again.
    expect(getNextSorting(NEWEST_FIRST, FAN_SORT.TIME)).toEqual(OLDEST_FIRST)
    expect(getNextSorting(OLDEST_FIRST, FAN_SORT.TIME)).toEqual(NEWEST_FIRST)
  })

  test('a tap on another sort option selects it in descending order', () => {
    // Starts from an ascending order to show that the new option does not take it over.
    const sorting = getNextSorting(OLDEST_FIRST, FAN_SORT.SPENDING)
    expect(sorting).toEqual({ type: FAN_SORT.SPENDING, orderby: 'desc' })
  })

  test('a tap never reverses the order of phone numbers', () => {
    // The first tap only selects the option. The second one would reverse any other option, but
    // here it must return the very same object.
    const byPhone = getNextSorting(NEWEST_FIRST, FAN_SORT.PHONE)
    expect(byPhone).toEqual({ type: FAN_SORT.PHONE, orderby: 'desc' })
    // The page reloads the list whenever it gets a new object.
    expect(getNextSorting(byPhone, FAN_SORT.PHONE)).toBe(byPhone)
  })
})

describe('the phone number of a fan', () => {
  // `id` and `userId` differ so that the placeholder `ID:7` proves which of them is shown.
  const FAN = { id: 3, userId: 7, telephone: '13800001000', otherCanSeetelephone: 1 }
  const FAN_WITH_HIDDEN_PHONE = { ...FAN, otherCanSeetelephone: 0 }
  const FAN_WITHOUT_PHONE = { ...FAN, telephone: '' }

  test('a phone number needs no placeholder if both the platform and the fan allow the user to see it', () => {
    // An empty placeholder means that the number itself can be shown.
    expect(getPhonePlaceholder(FAN, true)).toBe('')
  })

  // Each case changes one condition of the visible number above, so each placeholder has a single
  // cause.
  test.each([
    { reason: 'the platform hides it', fan: FAN, canSeePhones: false, placeholder: 'ID:7' },
    { reason: 'the fan hides it', fan: FAN_WITH_HIDDEN_PHONE, canSeePhones: true, placeholder: '电话：未授权' },
    { reason: 'the fan has none', fan: FAN_WITHOUT_PHONE, canSeePhones: true, placeholder: '电话：暂无' },
  ])('the phone number is replaced by "$placeholder" if $reason', ({ fan, canSeePhones, placeholder }) => {
    expect(getPhonePlaceholder(fan, canSeePhones)).toBe(placeholder)
  })
})
