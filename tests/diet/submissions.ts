/** The forms of the diet diary. `tests/submissions` submits each of them while something goes wrong. */

import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { getAllDiaryEntries } from '../../server/diet/diary.ts'
import { addPhotos } from '../support/album.ts'
import { tap, tapContaining } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'

/**
 * Midnight in local time, as a number of milliseconds, because `setHours` returns a timestamp.
 */
const today = new Date().setHours(0, 0, 0, 0)
/**
 * Typed into the form and then used to recognise the post and the draft, so these have to stay the
 * same text.
 */
const DISH_TEXT = '番茄鸡蛋面'

export default defineSubmissions([
  {
    title: 'the foods of a day',
    path: `/pages/dietPlan/selectFood/SelectFood?time=${today}`,
    // Stops before the tap on "完成", which belongs to `submit`. The tap on "确定" is what completes
    // the choice of the food.
    async fillForm(page) {
      await tapContaining(page, /^煮面条/)
      await tap(page, '确定')
    },
    submit: (page) => tap(page, '完成'),
    endpoint: 'selectFood',
    countSubmissions: (db) => getAllDiaryEntries(db).length,
    draftText: '1种食物',
  },
  {
    title: 'a dish',
    path: `/pages/dietPlan/releaseFood/ReleaseFood?time=${today}`,
    async fillForm(page) {
      await page.getByLabel('正文').fill(DISH_TEXT)
      await addPhotos(page, 1)
    },
    submit: (page) => tap(page, '发布'),
    endpoint: 'publishWorks',
    // Counts only posts with exactly this text, so that other posts in the database don't matter.
    countSubmissions: (db) => getVisiblePosts(db).filter(({ content }) => content === DISH_TEXT).length,
    draftText: DISH_TEXT,
  },
])
