/**
 * Tests training camps. Their lessons have to be studied in order. Some also require that the user passes a quiz, or
 * invites friends.
 */

import { getSeedUser } from '../../server/core/users.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, tap } from '../support/pageActions.ts'
import { expectLesson, skipToVideoEnd } from './lessonPages.ts'

const CAMP_ID = 1
const SECOND_STAGE_ID = 12
// The lessons of the first stage
const FIRST_LESSON_ID = 7001
const SECOND_LESSON_ID = 7002
const THIRD_LESSON_ID = 7003

/** A user who hasn't studied any lesson of the camp yet. */
const LEARNER = 'learner'
const FRIENDS = ['customer', 'salesperson'] as const

/**
 * Returns the query of a link with which a user invites friends to the second stage. `shareState=1` means that the user
 * has a phone number. All shared links end with `isShare=1`.
 */
const getInvitationQuery = (inviterId: number) =>
  `id=${CAMP_ID}&stageId=${SECOND_STAGE_ID}&shareState=1&promoteId=${inviterId}&isShare=1`

test('the user unlocks lessons with a video, a quiz and the help of two friends', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const { userId } = getSeedUser(server.db, LEARNER)
  const page = await startApp({ path: '/pages/home/zarvicTraining/ZarvicTraining', user: LEARNER })

  await test.step('closed camps and locked lessons cannot be opened', async () => {
    await tap(page, '轻松入学训练营')
    await expect.poll(getToasts).toContain('训练营未开启')
    await tap(page, '家庭好习惯训练营')
    await tap(page, /^解锁上床前/)
    await expect.poll(getToasts).toContain('请按顺序解锁课程')
  })

  await test.step('finish the first lesson by watching its video', async () => {
    await tap(page, /^三步做好睡前准备/)
    await skipToVideoEnd(page)
    await expect
      .poll(() => getSentFields(server, 'zarvic/complete'))
      .toMatchObject([{ courseId: String(FIRST_LESSON_ID) }])
    await tap(page, '课程目录')
    await expect(page.getByText('Zarvic积分：10')).toBeVisible()
  })

  await test.step('pass the quiz for the second lesson, with one mistake in the first attempt', async () => {
    await tap(page, /^解锁上床前/)
    await tap(page, '去答题')
    await page.getByRole('radio', { name: '收起电视' }).click()
    await page.getByRole('radio', { name: '换个花样' }).click()
    await tap(page, '提交答案')
    await tap(page, '去修改')
    await expect(page.getByRole('radio', { name: '换个花样' }).getByLabel('回答错误')).toBeVisible()
    await page.getByRole('radio', { name: '每天都一样' }).click()
    await tap(page, '提交答案')
    await tap(page, '去学习')
    await expectLesson(page, '上床前闹脾气')
    await tap(page, '课程目录')
  })

  await test.step('play the unlocked lesson in the list', async () => {
    await tap(page, /^播放上床前/)
    await expect(getButton(page, /^暂停上床前/)).toBeVisible()
    await tap(page, '关闭播放器')
  })

  await test.step('invite friends to the second stage', async () => {
    // The second stage also requires that the other lessons of the first stage are finished.
    const callApi = createApiClient(LEARNER, server.db)
    await callApi('completeCampLesson', { courseId: SECOND_LESSON_ID })
    await callApi('completeCampLesson', { courseId: THIRD_LESSON_ID })
    await tap(page, '解锁十分钟的好早餐')
    await expect(page.getByLabel('待邀请')).toHaveCount(FRIENDS.length)
    await tap(page, '去邀请')
    await tap(page, '微信')
    const messageDialog = page.getByRole('dialog', { name: /发送给朋友/ })
    await expect(messageDialog).toContainText(getInvitationQuery(userId))
    await page.getByRole('button', { name: '确认分享' }).click()
    await expect
      .poll(() => getSentFields(server, 'ShareCount'))
      .toMatchObject([{ trainingId: String(CAMP_ID), stageId: String(SECOND_STAGE_ID) }])
    await page.getByRole('dialog', { name: '邀请朋友' }).getByRole('button', { name: '关闭' }).click()
  })

  await test.step('the friends open the invitation, which unlocks the second stage', async () => {
    for (const friend of FRIENDS) {
      const callApiAsFriend = createApiClient(friend, server.db)
      // The app sends this request when it opens the page of the camp through an invitation.
      const invitationFields = { trainingId: CAMP_ID, stageId: SECOND_STAGE_ID, shareId: userId }
      await callApiAsFriend('getZarvicCourseList', invitationFields)
    }
    await tap(page, /^十分钟的好早餐/)
    await expectLesson(page, '十分钟的好早餐')
  })
})

test('a user who opens an invitation helps the friend who has sent it', async ({ startApp, server }) => {
  /** A user who needs the help of one more friend for the second stage. */
  const INVITER = 'teamLeader'
  const { userId } = getSeedUser(server.db, INVITER)
  const callApiAsInviter = createApiClient(INVITER, server.db)
  async function getMissingFriendCount() {
    const stageFields = { trainingId: CAMP_ID, stageId: SECOND_STAGE_ID }
    const stage = await callApiAsInviter('getZarvicTrainingShareStageInfo', stageFields)
    return stage.surplusShareCount
  }

  expect(await getMissingFriendCount()).toBe(1)
  const page = await startApp({
    path: `/pages/home/zarvicTrainingList/ZarvicTrainingList?${getInvitationQuery(userId)}`,
    user: 'salesperson',
  })
  await expect(page.getByText('共6课')).toBeVisible()
  expect(await getMissingFriendCount()).toBe(0)
})
