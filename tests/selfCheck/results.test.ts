/*
 * Literal inputs go into the functions behind the result pages, and their return values are
 * compared; no page or server is involved. The cases cover the body mass index, the categories of
 * a result, the directions of a comparison, names and the symptom count in a list. One test reads
 * back what `storeCategories` has kept, so local storage is emptied first.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { CHECK_CATEGORY, SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { findBmiBand, getBmiLabel } from '@/features/selfCheck/bodyMass'
import { formatNameAndSex } from '@/features/selfCheck/person'
import { countSymptoms } from '@/features/selfCheck/records/countSymptoms'
import { getAskedCategories, getStoredGroups, storeCategories } from '@/features/selfCheck/result/categories'
import { toDirections } from '@/features/selfCheck/result/directions'

/** How the app shows the results of checks. */

beforeEach(() => localStorage.clear())

describe('the body mass index', () => {
  // Bands count from 0, and a limit opens the higher band: 24.9 is still in band 2, but 25 is in
  // band 3. The index may also be a string.
  test.each([
    { bmi: 16.9, band: 0 },
    { bmi: 17, band: 1 },
    { bmi: '18.5', band: 2 },
    { bmi: 24.9, band: 2 },
    { bmi: 25, band: 3 },
    { bmi: 30, band: 4 },
    { bmi: 39.9, band: 4 },
    { bmi: 40, band: 5 },
  ])('$bmi belongs to band $band', ({ bmi, band }) => {
    expect(findBmiBand(bmi)).toBe(band)
  })

  // As a number, an empty string would be 0 and land in the lowest band, so missing values need a
  // case of their own.
  test('has a label, which is empty if the value is missing', () => {
    expect(getBmiLabel(16)).toBe('极纤瘦')
    expect(getBmiLabel(undefined)).toBe('')
    expect(getBmiLabel('')).toBe('')
  })
})

/**
 * The parts of `remark` say whether the form has asked for good habits, bad habits and past diseases, in this order. If
 * a part and its comma are missing, its category is shown.
 */
test.each([
  { remark: '1,0,1', titles: ['症状', '好习惯', '既往史'] },
  { remark: '0,1,0', titles: ['症状', '坏习惯'] },
  { remark: '1,,1', titles: ['症状', '好习惯', '既往史'] },
  { remark: '1', titles: ['症状', '坏习惯', '好习惯', '既往史'] },
  { remark: '', titles: ['症状', '坏习惯', '好习惯', '既往史'] },
])('a check with the remark "$remark" has the categories $titles', ({ remark, titles }) => {
  // The order matters too: bad habits are shown before good ones, although the remark has them the
  // other way round.
  expect(getAskedCategories(remark).map(({ title }) => title)).toEqual(titles)
})

test('the count of a stored group is the number of its items, whatever the server has counted', () => {
  storeCategories({ goodHabitCount: { finishCount: 9, finishList: [{ id: 1, itemName: '散步' }] } })
  // The server claims 9, but its list has one item. Groups without a list still appear, with the
  // count 0.
  expect(getStoredGroups(CHECK_CATEGORY.GOOD_HABITS)).toMatchObject([
    { title: '新增', count: 0 },
    { title: '保持', count: 0 },
    { title: '丢失', count: 1 },
  ])
})

// The server sends the number of a direction as `parentId`.
describe('in a comparison, a direction', () => {
  const courseList = [{ courseId: 1, courseType: 2 }]

  // An empty `courseList` counts as none. The earlier reason needs no `parentId`, because the
  // current one has the number.
  test('has the values of both checks, and the earlier courses if there are no others', () => {
    const reason = { value: 20, parentId: 1, courseList: [] }
    const earlierReason = { value: 60, courseList }
    expect(toDirections([reason], [earlierReason])).toEqual([{ value: 20, earlierValue: 60, courses: courseList }])
  })

  test('has only courses if its number is 7 or higher', () => {
    const reason = { value: 5, parentId: 7, courseList }
    // Both values, 5 and 9, are dropped.
    expect(toDirections([reason], [{ value: 9 }])).toEqual([{ courses: courseList }])
  })

  test('has one value if it is missing in the earlier check', () => {
    expect(toDirections([{ value: 40, parentId: 3 }], [])).toEqual([{ value: 40, courses: [] }])
  })
})

describe('a name with the sex', () => {
  test('is truncated from 9 characters on', () => {
    expect(formatNameAndSex('一二三四五六七八九', SELF_CHECK_SEX.MALE)).toBe('一二三四五六七八九.../男')
  })
  test('is only the name if the sex is unknown', () => {
    // Without a sex, the slash is left out as well.
    expect(formatNameAndSex('小周', SELF_CHECK_SEX.UNKNOWN)).toBe('小周')
  })
})

test.each([
  { checkedItem: '[1,2]', count: 2 },
  { checkedItem: '[]', count: 0 },
  { checkedItem: '{}', count: undefined },
  { checkedItem: '头晕', count: undefined },
  { checkedItem: undefined, count: undefined },
])('a list row with the items $checkedItem has $count symptoms', ({ checkedItem, count }) => {
  // An empty list is a known count of 0. Text that isn't JSON, or JSON that isn't a list, gives
  // `undefined`.
  expect(countSymptoms(checkedItem)).toBe(count)
})
