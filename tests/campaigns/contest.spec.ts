import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { captureSounds, isSoundPlaying, skipToSoundEnd } from './sounds.ts'

/** The storytelling contest. The seed data has six contestants, and the last one has no recording yet. */

const CONTEST_PATH = '/pages/home/lectureTrain/LectureTrain?activityId=31'
const FIRST_CONTESTANT_ID = '3101'
const THIRD_CONTESTANT_ID = '3103'
const ROW_WITHOUT_RECORDING = 5

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The rows count from 0. */
const getRow = (page: Page, index: number) => getTopPage(page).locator('article.card').nth(index)
const playStory = (page: Page, index: number) => getRow(page, index).getByRole('button', { name: '播放' }).click()

test('contestants get points when a user starts their story, listens for a minute, and hears the end', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  await captureSounds(page)
  await startApp({ path: CONTEST_PATH, user: 'main' })
  const getReports = () =>
    server.requests
      .filter(({ path }) => path.endsWith('Score'))
      .map(({ path, fields }) => ({ endpoint: path.split('/').pop(), contestantId: fields.lecturerId }))

  await test.step('a contestant without a recording gets no points', () => playStory(page, ROW_WITHOUT_RECORDING))

  await test.step('the user listens to more than a minute of the first story', async () => {
    await playStory(page, 0)
    await expect.poll(() => isSoundPlaying(page)).toBe(true)
    await getRow(page, 0).getByRole('slider').fill('72')
    await expect(getRow(page, 0)).toContainText('01:0')
  })

  await test.step('the user hears the third story to its end, and the player goes on to the next one', async () => {
    await playStory(page, 2)
    await expect(getRow(page, 2)).toContainText(/00:0[1-9]/)
    await skipToSoundEnd(page)
    await expect(getRow(page, 3).getByRole('button', { name: '暂停' })).toBeVisible()
  })

  await expect.poll(getReports).toEqual([
    { endpoint: 'addClickScore', contestantId: FIRST_CONTESTANT_ID },
    { endpoint: 'addPlayScore', contestantId: FIRST_CONTESTANT_ID },
    { endpoint: 'addClickScore', contestantId: THIRD_CONTESTANT_ID },
    { endpoint: 'addPlayAllScore', contestantId: THIRD_CONTESTANT_ID },
  ])
})

test('a new comment appears in the list, and in the number of comments', async ({ startApp }) => {
  const page = await startApp({ path: CONTEST_PATH, user: 'main' })
  await tap(page, '评论(4)')
  await getTopPage(page).getByLabel('评论内容').fill('很受启发')
  await tap(page, '发送')
  await expect(getTopPage(page).getByRole('dialog')).toContainText(/总评论数 5.*小鹿妈妈.*很受启发/s)
  await expect(getTopPage(page).getByLabel('评论内容')).toHaveValue('')
  await expect(getRow(page, 1)).toContainText('评论(5)')
})
