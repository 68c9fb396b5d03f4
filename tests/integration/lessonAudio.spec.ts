/** A lesson keeps playing while the user opens other pages. Most pages show a mini player for it at their bottom. */

import type { Database } from '../../server/core/database.ts'
import { expect, test } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying } from '../support/lessonAudio.ts'
import { getTopPage, openLink, tap } from '../support/pageActions.ts'
import type { PageCase } from '../support/definePages.ts'
import { expectNothingCovered, getMiniPlayer } from './miniPlayer.ts'

/**
 * One page of each subject. These are the pages with the most content at their bottom, which the mini player might
 * cover.
 */
const PAGES_WITH_MINI_PLAYER = [
  { subject: 'lessons', pageName: 'HealthPackageDetail' },
  { subject: 'catalogue', pageName: 'HealthPackage' },
  { subject: 'membership', pageName: 'becomeVip' },
  { subject: 'shop', pageName: 'ShopCart' },
  { subject: 'chatLessons', pageName: 'MutualLearningList' },
  { subject: 'training', pageName: 'LandingTraining' },
  { subject: 'tickets', pageName: 'TicketsManage' },
  { subject: 'practice', pageName: 'SetClassCadres' },
  { subject: 'exams', pageName: 'addRegInfo' },
  { subject: 'circle', pageName: 'Certificate' },
  { subject: 'plans', pageName: 'SmallTarget' },
  { subject: 'selfCheck', pageName: 'MedicalList' },
  { subject: 'account', pageName: 'myAddress' },
  { subject: 'wallet', pageName: 'Withdrawals' },
  { subject: 'referral', pageName: 'InviteLearn' },
  { subject: 'campaigns', pageName: 'LectureTrain' },
  { subject: 'team', pageName: 'TeamServiceDetails' },
]
const PAGES_WITHOUT_MINI_PLAYER = [
  { subject: 'payment', pageName: 'bindBankCard' },
  { subject: 'videos', pageName: 'VideoListSeach' },
  { subject: 'programme', pageName: 'Index' },
  { subject: 'archives', pageName: 'FileList' },
  { subject: 'diet', pageName: 'SelectFood' },
]

const LESSON = { id: 3003, title: '听懂孩子的情绪' }

/** Finds a page in `tests/<subject>/pages.ts` that opens for the main user without any stored values. */
async function findPage(subject: string, pageName: string, db: Database) {
  const { default: cases } = (await import(`../${subject}/pages.ts`)) as { default: PageCase[] }
  for (const { path, user, localStorage, expectedText } of cases) {
    if (user !== undefined || localStorage !== undefined) continue
    const link = typeof path === 'string' ? path : path(db)
    if (new RegExp(`/${pageName}\\b`).test(link)) return { link, expectedText }
  }
  throw new Error(`tests/${subject}/pages.ts has no page ${pageName} that opens without stored values.`)
}

// A small phone has the least room for the mini player.
test.use({ viewport: { width: 360, height: 640 }, contextOptions: { reducedMotion: 'reduce' } })

test.beforeEach(async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: `/pages/home/audioDetail/audioDetail?audioId=${LESSON.id}`, user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
})

test('the player of the lesson’s own page stays visible while the user reads the messages', async ({ page }) => {
  await getTopPage(page).getByText('没有更多了').scrollIntoViewIfNeeded()
  await expect(getTopPage(page).getByRole('group', { name: '音频' })).toBeInViewport({ ratio: 0.9 })
})

test('the lesson keeps playing on the pages of all subjects, and the mini player covers nothing', async ({
  page,
  server,
}) => {
  test.slow()
  async function openPage(subject: string, pageName: string) {
    const { link, expectedText } = await findPage(subject, pageName, server.db)
    await openLink(page, link, expectedText)
  }
  for (const { subject, pageName } of PAGES_WITH_MINI_PLAYER) {
    await test.step(subject, async () => {
      await openPage(subject, pageName)
      await expect(getMiniPlayer(page)).toContainText(LESSON.title)
      await expectNothingCovered(page)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
  for (const { subject, pageName } of PAGES_WITHOUT_MINI_PLAYER) {
    await test.step(subject, async () => {
      await openPage(subject, pageName)
      await expect(getMiniPlayer(page)).toHaveCount(0)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
})

test('a video pauses the lesson, which the user can continue on another page', async ({ page }) => {
  // Both pages with a video pause the lesson as soon as they open.
  await openLink(page, '/pages/home/videodDetail/videodDetail?videoId=6002', '内容简介')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
  await openLink(page, '/pages/shop/Shop', '我的健康豆')
  await tap(page, '播放')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, '/pages/home/collectDetail/CollectDetail?collectId=7006', '陪睡的小伙伴')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
})
