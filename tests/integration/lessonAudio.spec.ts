import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying } from '../support/lessonAudio.ts'
import { getTopPage, openLink, tap } from '../support/pageActions.ts'
import type { PageCase } from '../support/pageList.ts'
import { swipe } from '../support/swipe.ts'

/** A lesson keeps playing while the user opens other pages. Most pages show a mini player for it at their bottom. */

/** One page of each subject. These are the pages with the most content at their bottom, which the mini player might cover. */
const PAGES_WITH_MINI_PLAYER = [
  { subject: 'lessons', page: 'HealthPackageDetail' },
  { subject: 'catalogue', page: 'HealthPackage' },
  { subject: 'membership', page: 'becomeVip' },
  { subject: 'shop', page: 'ShopCart' },
  { subject: 'chatLessons', page: 'MutualLearningList' },
  { subject: 'training', page: 'LandingTraining' },
  { subject: 'tickets', page: 'TicketsManage' },
  { subject: 'practice', page: 'SetClassCadres' },
  { subject: 'exams', page: 'addRegInfo' },
  { subject: 'circle', page: 'Certificate' },
  { subject: 'plans', page: 'SmallTarget' },
  { subject: 'selfCheck', page: 'MedicalList' },
  { subject: 'account', page: 'myAddress' },
  { subject: 'wallet', page: 'Withdrawals' },
  { subject: 'referral', page: 'InviteLearn' },
  { subject: 'campaigns', page: 'LectureTrain' },
  { subject: 'team', page: 'TeamServiceDetails' },
]
const PAGES_WITHOUT_MINI_PLAYER = [
  { subject: 'payment', page: 'bindBankCard' },
  { subject: 'videos', page: 'VideoListSeach' },
  { subject: 'programme', page: 'Index' },
  { subject: 'archives', page: 'FileList' },
  { subject: 'diet', page: 'SelectFood' },
]

const LESSON_TITLE = '听懂孩子的情绪'

/** Returns how `tests/<subject>/pages.ts` opens a page. */
async function findPageCase(subject: string, page: string): Promise<PageCase> {
  const { default: cases } = (await import(`../${subject}/pages.ts`)) as { default: PageCase[] }
  const pageCase = cases.find(({ path, user, localStorage }) => {
    const needsPreparation = user !== undefined || localStorage !== undefined
    return !needsPreparation && new RegExp(`/${page}\\b`).test(String(path))
  })
  if (!pageCase) throw new Error(`tests/${subject}/pages.ts has no page ${page}.`)
  return pageCase
}

// A small phone has the least room for the mini player.
test.use({ viewport: { width: 360, height: 640 }, contextOptions: { reducedMotion: 'reduce' } })

test.beforeEach(async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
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
  const openPage = async (subject: string, name: string) => {
    const { path, expectedText } = await findPageCase(subject, name)
    await openLink(page, typeof path === 'string' ? path : path(server.db), expectedText)
  }
  for (const { subject, page: name } of PAGES_WITH_MINI_PLAYER) {
    await test.step(subject, async () => {
      await openPage(subject, name)
      await expect(getTopPage(page).getByLabel('正在收听')).toContainText(LESSON_TITLE)
      await expectNothingCovered(page)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
  for (const { subject, page: name } of PAGES_WITHOUT_MINI_PLAYER) {
    await test.step(subject, async () => {
      await openPage(subject, name)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
})

test('a video pauses the lesson, which the user can continue on another page', async ({ page }) => {
  await openLink(page, '/pages/home/videodDetail/videodDetail?videoId=6002', '内容简介')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
  await openLink(page, '/pages/shop/Shop', '我的健康豆')
  await tap(page, '播放')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, '/pages/home/collectDetail/CollectDetail?collectId=7006', '陪睡的小伙伴')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
})

/** The mini player may cover content that scrolls, but only as long as the user can scroll that content away from it. */
async function expectNothingCovered(page: Page) {
  await expect.poll(() => findCoveredContent(page, 'fixed'), `fixed content of ${page.url()}`).toEqual([])
  await swipe(page, { x: 180, y: 400 }, { x: 180, y: 200 })
  await expect.poll(() => findCoveredContent(page, 'all'), `content of ${page.url()} after a swipe`).toEqual([])
}

/** Returns the names of the texts and controls below the mini player. `fixed` limits them to those that don't scroll. */
const findCoveredContent = (page: Page, content: 'fixed' | 'all') =>
  getTopPage(page).evaluate((topPage, contentType) => {
    const miniPlayer = topPage.querySelector('.mini')
    if (!miniPlayer) throw new Error('This page has no mini player.')
    if (miniPlayer.classList.contains('collapsed')) return []
    const player = miniPlayer.querySelector('.box')!.getBoundingClientRect()

    const covered = new Set<Element>()
    for (let x = player.left + 8; x < player.right; x += 16) {
      for (let y = player.top + 2; y < player.bottom; y += 12) {
        for (const element of document.elementsFromPoint(x, y)) covered.add(element)
      }
    }

    const hasText = (element: Element) =>
      [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '')
    const isFixed = (element: Element | null): boolean => {
      if (element === null) return false
      const isFixedItself = element.id.startsWith('layer-') || getComputedStyle(element).position === 'fixed'
      return isFixedItself || isFixed(element.parentElement)
    }
    return [...covered]
      .filter((element) => topPage.contains(element) && !element.closest('.mini'))
      .filter((element) => element.matches('button, input') || hasText(element))
      .filter((element) => contentType === 'all' || isFixed(element))
      .map((element) => element.ariaLabel ?? element.textContent.trim())
  }, content)
