/*
 * Checks that one open page keeps onboarding apart for two students: after student 1 has begun to
 * learn, only student 2 still sees it.
 */
import { expect, test, vi } from 'vitest'
import { onlinePracticeSignIn } from '@/apis/programme'
import { useOnboarding } from '@/features/programme/home/useOnboarding'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/programme')

test('the onboarding page appears once for each student, also if they share a phone', async () => {
  vi.mocked(onlinePracticeSignIn).mockResolvedValue(null)
  const PERIOD_ID = 7
  const { isOnboarding, checkInUnlessOnboarding, beginLearning } = await runInPage(() =>
    useOnboarding(PERIOD_ID, () => {}),
  )
  checkInUnlessOnboarding({ studentId: 1 })
  expect(isOnboarding.value).toBe(true)
  // The sign-in is mocked to succeed, so this completes the onboarding of student 1.
  await beginLearning()
  checkInUnlessOnboarding({ studentId: 1 })
  expect(isOnboarding.value).toBe(false)

  checkInUnlessOnboarding({ studentId: 2 })
  expect(isOnboarding.value).toBe(true)
})
