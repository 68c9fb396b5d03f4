/*
 * Checks which promoter ids are passed on inside the Harmony shell, and how the shell is
 * recognised by its user agent. The flag for the shell is an argument of `toShellPromoterId`, so
 * these tests need no browser.
 */
import { describe, expect, test } from 'vitest'
import { isHarmonyShell, toShellPromoterId } from '@/utils/harmony'

describe('the id of a promoter', () => {
  // 2,147,483,647 is the largest signed integer with 32 bits; the next number is removed below.
  test.each(['123', 2_147_483_647])('the id %j stays the same in the Harmony shell', (id) => {
    expect(toShellPromoterId(id, true)).toBe(id)
  })

  test.each(['0', '-1', '12a', '2147483648', 1.5, ' 1', null])('the id %j is removed in the Harmony shell', (id) => {
    expect(toShellPromoterId(id, true)).toBe('')
  })

  // Outside the shell nothing is checked or converted: even `null` and 1.5 come back as they are.
  test.each(['0', '12a', 1.5, null])('the id %j stays the same outside the Harmony shell', (id) => {
    expect(toShellPromoterId(id, false)).toBe(id)
  })
})

// The version must match as a whole, so `1.0.1` doesn't pass for `1.0`.
test.each([
  { userAgent: 'Mozilla/5.0 VLMR-HarmonyShell/1.0', isShell: true },
  { userAgent: 'VLMR-HarmonyShell/1.0.1', isShell: false },
  { userAgent: '', isShell: false },
  { userAgent: undefined, isShell: false },
])('the user agent "$userAgent" is that of the Harmony shell: $isShell', ({ userAgent, isShell }) => {
  expect(isHarmonyShell(userAgent)).toBe(isShell)
})
