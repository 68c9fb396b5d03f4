import { getSeedUser } from '../../server/core/users.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, tap } from '../support/pageActions.ts'
import { expectLesson, watchVideoToEnd } from './lessonPages.ts'

/** Training camps, whose lessons are unlocked by finishing the previous one, by a quiz, and with the help of friends. */

const CAMP_ID = 1
const SECOND_STAGE_ID = 12
/** The lessons of the first stage. */
const [FIRST_LESSON_ID, SECOND_LESSON_ID, THIRD_LESSON_ID] = [7001, 7002, 7003]
const USER = 'learner'
const FRIENDS = ['customer', 'salesperson'] as const

test('the user unlocks lessons with a video, a quiz and the help of two friends', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/home/zarvicTraining/ZarvicTraining', user: USER })
  await tap(page, '轻松入学训练营')
  await expect.poll(getToasts).toContain('训练营未开启')
  await tap(page, '家庭好习惯训练营')
  await tap(page, /^解锁上床前/)
  await expect.poll(getToasts).toContain('请按顺序解锁课程')

  // Finish the first lesson.
  await tap(page, /^三步做好睡前准备/)
  await watchVideoToEnd(page)
  await expect
    .poll(() => getSentFields(server, 'zarvic/complete'))
    .toMatchObject([{ courseId: String(FIRST_LESSON_ID) }])
  await tap(page, '课程目录')
  await expect(page.getByText('Zarvic积分：10')).toBeVisible()

  // Pass the quiz for the second lesson, with one mistake in the first attempt.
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

  // An unlocked lesson can also be played in the list.
  await tap(page, /^播放上床前/)
  await expect(getButton(page, /^暂停上床前/)).toBeVisible()
  await tap(page, '关闭播放器')

  // Invite friends to the second stage, after the other lessons of the first stage are finished.
  const callApi = createApiClient(USER, server.db)
  await callApi('completeCampLesson', { courseId: SECOND_LESSON_ID })
  await callApi('completeCampLesson', { courseId: THIRD_LESSON_ID })
  await tap(page, '解锁十分钟的好早餐')
  await expect(page.getByLabel('待邀请')).toHaveCount(2)
  await tap(page, '去邀请')
  await tap(page, '微信')
  const { userId } = getSeedUser(server.db, USER)
  await expect(page.getByRole('dialog', { name: /发送给朋友/ })).toContainText(
    `id=${CAMP_ID}&stageId=${SECOND_STAGE_ID}&shareState=1&promoteId=${userId}`,
  )
  await page.getByRole('button', { name: '确认分享' }).click()
  expect(getSentFields(server, 'ShareCount')).toMatchObject([
    { trainingId: String(CAMP_ID), stageId: String(SECOND_STAGE_ID) },
  ])
  await page.getByRole('dialog', { name: '邀请朋友' }).getByRole('button', { name: '关闭' }).click()

  for (const friend of FRIENDS) {
    const invitation = { trainingId: CAMP_ID, stageId: SECOND_STAGE_ID, shareId: userId }
    await createApiClient(friend, server.db)('getZarvicCourseList', invitation)
  }
  await tap(page, /^十分钟的好早餐/)
  await expectLesson(page, '十分钟的好早餐')
})

test('a user who opens an invitation helps the friend who has sent it', async ({ startApp, server }) => {
  const { userId } = getSeedUser(server.db, 'teamLeader')
  const query = `id=${CAMP_ID}&stageId=${SECOND_STAGE_ID}&shareState=1&promoteId=${userId}&isShare=1`
  const page = await startApp({
    path: `/pages/home/zarvicTrainingList/ZarvicTrainingList?${query}`,
    user: 'salesperson',
  })
  await expect(page.getByText('共6课')).toBeVisible()
  const stage = await createApiClient('teamLeader', server.db)('getZarvicTrainingShareStageInfo', {
    trainingId: CAMP_ID,
    stageId: SECOND_STAGE_ID,
  })
  expect(stage.surplusShareCount).toBe(0)
})
