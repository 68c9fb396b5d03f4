/** Tests the categories in the result of a check: symptoms, bad habits, good habits and past diseases. */

import { beforeEach, expect, test } from 'vitest'
import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import { getAskedCategories } from '@/features/selfCheck/result/categories'
import { getStoredGroups, storeCategories } from '@/features/selfCheck/result/storedCategories'

beforeEach(() => localStorage.clear())

/**
 * `remark` has a flag for each optional category: good habits, bad habits and past diseases, in this order. The app
 * hides a category whose flag is 0 or empty, and shows one whose flag is missing at the end.
 */
test.each([
  { remark: '1,0,1', titles: ['症状', '好习惯', '既往史'] },
  { remark: '0,1,0', titles: ['症状', '坏习惯'] },
  { remark: '1,,1', titles: ['症状', '好习惯', '既往史'] },
  { remark: '1', titles: ['症状', '坏习惯', '好习惯', '既往史'] },
  { remark: '', titles: ['症状', '坏习惯', '好习惯', '既往史'] },
])('a check with the remark "$remark" has the categories $titles', ({ remark, titles }) => {
  expect(getAskedCategories(remark).map(({ title }) => title)).toEqual(titles)
})

test('the app counts the items of a stored group itself, and ignores the count from the server', () => {
  // "finish" items were in the previous check, but are no longer in this one.
  storeCategories({ goodHabitCount: { finishCount: 9, finishList: [{ id: 1, itemName: '散步' }] } })
  expect(getStoredGroups(CHECK_CATEGORY.GOOD_HABITS)).toMatchObject([
    { title: '新增', count: 0 },
    { title: '保持', count: 0 },
    { title: '丢失', count: 1 },
  ])
})
