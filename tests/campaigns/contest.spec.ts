/** The storytelling contest. The seed data has six contestants, and the last one has no recording yet. */

import type { Page } from '@playwright/test'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { captureSounds, isSoundPlaying, skipToSoundEnd } from './sounds.ts'

const CONTEST_PATH = '/pages/home/lectureTrain/LectureTrain?activityId=31'

/** `row` is the position in the list, counted from 0. */
const FIRST_CONTESTANT = { id: '3101', row: 0 }
const THIRD_CONTESTANT = { id: '3103', row: 2 }
const FOURTH_CONTESTANT = { row: 3 }
const CONTESTANT_WITHOUT_RECORDING = { row: 5 }
const CONTESTANT_WITH_FOUR_COMMENTS = { row: 1 }

test.use(WITHOUT_ANIMATIONS)

const getRow = (page: Page, { row }: { row: number }) => getTopPage(page).locator('article.card').nth(row)
const playStory = (page: Page, contestant: { row: number }) =>
  getRow(page, contestant).getByRole('button', { name: '播放' }).click()

test('contestants get points when a user starts their story, listens for a minute, and hears the end', async ({
  page,
  startApp,
  server,
}) => {
  test.slow() // Plays two stories.
  await captureSounds(page)
  await startApp({ path: CONTEST_PATH, user: 'main' })
  /** The requests for `addClickScore`, `addPlayScore` and `addPlayAllScore`. */
  const getScoreRequests = () =>
    server.requests
      .filter(({ path }) => path.endsWith('Score'))
      .map(({ path, fields }) => ({ endpoint: path.split('/').pop(), contestantId: fields.lecturerId }))

  await test.step('the user taps a contestant without a recording', () => playStory(page, CONTESTANT_WITHOUT_RECORDING))

  await test.step('the user listens to more than a minute of the first story', async () => {
    await playStory(page, FIRST_CONTESTANT)
    await expect.poll(() => isSoundPlaying(page)).toBe(true)
    // The slider counts in percent. 72% of this story is a little more than a minute.
    await getRow(page, FIRST_CONTESTANT).getByRole('slider').fill('72')
    await expect(getRow(page, FIRST_CONTESTANT)).toContainText('01:0')
  })

  await test.step('the user hears the third story to its end, and the player goes on to the next one', async () => {
    await playStory(page, THIRD_CONTESTANT)
    await expect(getRow(page, THIRD_CONTESTANT)).toContainText(/00:0[1-9]/) // The story has begun to play.
    await skipToSoundEnd(page)
    await expect(getRow(page, FOURTH_CONTESTANT).getByRole('button', { name: '暂停' })).toBeVisible()
  })

  // The contestant without a recording isn't in this list, and so gets no points.
  await expect.poll(getScoreRequests).toEqual([
    { endpoint: 'addClickScore', contestantId: FIRST_CONTESTANT.id },
    { endpoint: 'addPlayScore', contestantId: FIRST_CONTESTANT.id },
    { endpoint: 'addClickScore', contestantId: THIRD_CONTESTANT.id },
    { endpoint: 'addPlayAllScore', contestantId: THIRD_CONTESTANT.id },
  ])
})

test('a new comment appears in the list, and in the number of comments', async ({ startApp }) => {
  const page = await startApp({ path: CONTEST_PATH, user: 'main' })
  const commentedStory = getRow(page, CONTESTANT_WITH_FOUR_COMMENTS)
  await commentedStory.getByRole('button', { name: '评论(4)' }).click()
  await getTopPage(page).getByLabel('评论内容').fill('很受启发')
  await tap(page, '发送')
  await expect(getTopPage(page).getByRole('dialog')).toContainText(/总评论数 5.*小鹿妈妈.*很受启发/s)
  await expect(getTopPage(page).getByLabel('评论内容')).toHaveValue('')
  await expect(commentedStory).toContainText('评论(5)')
})
