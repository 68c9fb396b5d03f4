/** Users have to claim their certificates. Only then can others see them. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

// Both clients share one `Database`, so a claim made by the owner changes what the other user
// gets. With a database each, the last step could not succeed.
test('nobody can claim the certificate of another user, or see it before it is claimed', async () => {
  const db = new Database()
  const callAsOwner = createApiClient('main', db)
  const callAsOther = createApiClient('teamLeader', db)
  const { honorList } = await callAsOwner('getHonorList', { pageSize: 20 })
  // Taking the first entry without `receiveStatus` works only while the seed data holds an
  // unclaimed certificate, and the last check needs that one to be 优秀学员.
  const unclaimed = { diplomaId: honorList!.find(({ receiveStatus }) => !receiveStatus)!.id }

  await expect(callAsOther('createDiploma', unclaimed)).rejects.toMatchObject({ msg: '只能领取自己的证书' })
  // Even the owner is refused here, so access depends on the claim and not on who asks.
  await expect(callAsOwner('getHonorDetail', unclaimed)).rejects.toMatchObject({ msg: '证书尚未领取' })

  await callAsOwner('createDiploma', unclaimed)
  expect(await callAsOther('getHonorDetail', unclaimed)).toMatchObject({ title: '优秀学员' })
})

test('the certificate of the exam can be seen once it is claimed', async () => {
  const callBeforeClaiming = createApiClient('passedExaminee')
  await expect(callBeforeClaiming('getPracticeExamDetail')).rejects.toMatchObject({ msg: '您还没有领取证书' })

  const callAfterClaiming = createApiClient('certifiedExaminee')
  const { blessing } = await callAfterClaiming('getPracticeExamDetail')
  expect(blessing).toContain('通过考试')
})
