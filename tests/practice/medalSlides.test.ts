/** Which slides the page of a medal shows, and with which slide it starts. */

import { expect, test } from 'vitest'
import { MEDAL_TYPE } from '@/features/circle/honors/medals'
import type { Query } from '@/navigation'
import { createMedalSlides } from '@/pages/practicalUser/prizeDetail/slides'

const STUDY = String(MEDAL_TYPE.STUDY)
const SOUVENIR = String(MEDAL_TYPE.SOUVENIR)

/**
 * `medalPlan` is the user's progress, and `medalLevel` the highest level that they have reached. `medalNormList`
 * contains the progress that each level requires. Medals with a single level have `medalNorm` instead.
 */
const MEDALS = {
  medalList: [
    { title: '好学', medalReceive: true, medalLevel: 2, medalPlan: 36, medalNormList: [5, 20, 50] },
    { title: '分享', medalLevel: 0, medalPlan: 0, medalNorm: 1 },
  ],
  medalSouvenirList: [{ title: '共读' }, { title: '早睡' }],
}

test.each<{ title: string; query: Query; initialIndex: number; notes: string[] }>([
  {
    title: 'a study medal, with a slide for each level',
    query: { type: STUDY, index: '0', medalLevel: '2' },
    initialIndex: 1,
    notes: ['已获得', '已获得', '未获得 · 进度 36/50'],
  },
  {
    title: 'a study medal, starting with the level in the link, which the user has not reached yet',
    query: { type: STUDY, index: '0', medalLevel: '3' },
    initialIndex: 2,
    notes: ['已获得', '已获得', '未获得 · 进度 36/50'],
  },
  {
    title: 'a study medal that the user has not earned yet',
    query: { type: STUDY, index: '1', medalLevel: '0' },
    initialIndex: 0,
    notes: ['未获得 · 进度 0/1'],
  },
  {
    title: 'nothing if the medal does not exist',
    query: { type: STUDY, index: '9' },
    initialIndex: 0,
    notes: [],
  },
  {
    title: 'a souvenir medal, with the others of the year',
    query: { type: SOUVENIR, index: '1', chooseYear: '2024' },
    initialIndex: 1,
    notes: ['2024年纪念勋章', '2024年纪念勋章'],
  },
  {
    title: 'the last souvenir medal, if the link has an index beyond the end of the list',
    query: { type: SOUVENIR, index: '7' },
    initialIndex: 1,
    notes: ['纪念勋章', '纪念勋章'],
  },
])('the page shows $title', ({ query, initialIndex, notes }) => {
  const result = createMedalSlides(MEDALS, query)
  expect(result.slides.map(({ note }) => note)).toEqual(notes)
  expect(result.initialIndex).toBe(initialIndex)
})
