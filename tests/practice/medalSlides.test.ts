import { expect, test } from 'vitest'
import { MEDAL_TYPE } from '@/features/circle/honors/medals'
import type { Query } from '@/navigation'
import { getSlides } from '@/pages/practicalUser/prizeDetail/slides'

/** Which slides the page of a medal shows, and with which slide it starts. */

const STUDY = String(MEDAL_TYPE.STUDY)
const SOUVENIR = String(MEDAL_TYPE.SOUVENIR)

const MEDALS = {
  medalList: [
    { title: '好学', medalReceive: true, medalLevel: 2, medalPlan: 36, medalNormList: [5, 20, 50] },
    { title: '分享', medalLevel: 0, medalPlan: 0, medalNorm: 1 },
  ],
  medalSouvenirList: [{ title: '共读' }, { title: '早睡' }],
}

test.each<{ medal: string; query: Query; initialIndex: number; notes: string[] }>([
  {
    medal: 'a study medal, with a slide for each level',
    query: { type: STUDY, index: '0', medalLevel: '2' },
    initialIndex: 1,
    notes: ['已获得', '已获得', '未获得 · 进度 36/50'],
  },
  {
    medal: 'a study medal that the user has not earned yet',
    query: { type: STUDY, index: '1', medalLevel: '0' },
    initialIndex: 0,
    notes: ['未获得 · 进度 0/1'],
  },
  {
    medal: 'a medal that does not exist',
    query: { type: STUDY, index: '9' },
    initialIndex: 0,
    notes: [],
  },
  {
    medal: 'a souvenir medal, with the other ones of the year',
    query: { type: SOUVENIR, index: '7', chooseYear: '2024' },
    initialIndex: 1,
    notes: ['2024年纪念勋章', '2024年纪念勋章'],
  },
])('$medal', ({ query, initialIndex, notes }) => {
  const { slides, initialIndex: actualIndex } = getSlides(MEDALS, query)
  expect(slides.map(({ note }) => note)).toEqual(notes)
  expect(actualIndex).toBe(initialIndex)
})
