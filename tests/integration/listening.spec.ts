/*
 * Starts one lesson and visits a page of each subject to check that it still plays there, then
 * opens two videos that must pause it. The two tables hold only page names, and `rowOf` looks up
 * the address and the expected text in the subject's own table. All steps share one test, because
 * each of them depends on the lesson that the first tap has started.
 */
import { expect, test } from '../support/app.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import type { PageCase } from '../support/pageList.ts'
import { expectNothingHidden, openLink, isLessonPlaying, captureLessonAudio } from '../support/backgroundAudio.ts'

/** One page of each subject, out of its table. Those with the mini player are the ones most crowded at their foot. */
const WITH_PLAYER = {
  lessons: 'HealthPackageDetail',
  catalogue: 'HealthPackage',
  membership: 'becomeVip',
  shop: 'ShopCart',
  chatLessons: 'MutualLearningList',
  training: 'LandingTraining',
  tickets: 'TicketsManage',
  practice: 'SetClassCadres',
  exams: 'addRegInfo',
  circle: 'Certificate',
  plans: 'SmallTarget',
  selfCheck: 'MedicalList',
  account: 'myAddress',
  wallet: 'Withdrawals',
  referral: 'InviteLearn',
  campaigns: 'LectureTrain',
  team: 'TeamServiceDetails',
}
const WITHOUT = {
  payment: 'bindBankCard',
  videos: 'VideoListSeach',
  programme: 'Index',
  archives: 'FileList',
  diet: 'SelectFood',
}

/**
 * Finds the first row whose address has the name after a slash. The word boundary keeps
 * `HealthPackage` from matching `HealthPackageDetail`. An address that is a function is searched
 * by its source text. Rows with their own user or stored records are skipped, since the app is
 * already running as `main`.
 */
async function rowOf(subject: string, name: string) {
  const { default: rows } = (await import(`../${subject}/pages.ts`)) as { default: PageCase[] }
  const row = rows.find(
    ({ path: address, user, localStorage: records }) =>
      !user && !records && new RegExp(`/${name}\\b`).test(String(address)),
  )
  if (!row) throw new Error(`The table of ${subject} has no page ${name}.`)
  return row
}

test.use({ viewport: { width: 360, height: 640 }, contextOptions: { reducedMotion: 'reduce' } })

test('a lesson plays on through every subject and hides nothing, until a film takes over', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  const player = () => getTopPage(page).getByLabel('正在收听')

  await test.step('its own bar stays in reach above the messages', async () => {
    await getTopPage(page).getByText('没有更多了').scrollIntoViewIfNeeded()
    await expect(getTopPage(page).getByRole('group', { name: '音频' })).toBeInViewport({ ratio: 0.9 })
  })

  for (const [subject, name] of Object.entries({ ...WITH_PLAYER, ...WITHOUT })) {
    await test.step(subject, async () => {
      const { path: address, expectedText: shows } = await rowOf(subject, name)
      await openLink(page, typeof address === 'string' ? address : address(server.db), shows)
      // Pages from the second table skip both checks of the player, but the lesson must play there
      // too.
      if (subject in WITH_PLAYER) {
        await expect(player()).toContainText('听懂孩子的情绪')
        await expectNothingHidden(page)
      }
      // Reads the state once instead of polling, because the lesson should still be playing, not
      // start again after a while.
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }

  await openLink(page, '/pages/home/videodDetail/videodDetail?videoId=6002', '内容简介')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
  await openLink(page, '/pages/shop/Shop', '我的健康豆')
  // The lesson has to play again first, or the last check would pass without the second video
  // pausing anything.
  await tap(page, '播放')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, '/pages/home/collectDetail/CollectDetail?collectId=7006', '陪睡的小伙伴')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
})
