/**
 * The four categories in the result of a health self-check: symptoms, bad habits, good habits and past diseases. The
 * items of each category are compared with those of the previous check, which gives three groups: new items, those that
 * are still there, and those that are gone.
 */

import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import type { CheckCategoryItem, CheckOverview } from '@/apis/records/selfCheckResults'

interface GroupTexts {
  title: string
  /** Continues the sentence "最近两次自检表对比后…" (since the comparison of the last two checks …). */
  subtitleEnding: string
  /** The title in `optionList` of `ComparedCategory`, if it differs from `title`. */
  optionTitle?: string
}

export interface Category {
  id: number
  title: string
  /** The field of a check with the numbers and items of the category, compared with the previous check. */
  countField: 'itemCount' | 'badHabitCount' | 'goodHabitCount' | 'diseaseCount'
  /** The position of the category's flag in `remark`. Missing for symptoms, for which every form asks. */
  remarkIndex?: number
  added: GroupTexts
  remaining: GroupTexts
  gone: GroupTexts
}

/** The page of a group of symptoms recognizes by this title that the symptoms are gone. */
export const IMPROVED_TITLE = '已改善'

export const CATEGORIES: Category[] = [
  {
    id: CHECK_CATEGORY.SYMPTOMS,
    title: '症状',
    countField: 'itemCount',
    added: { title: '新增', subtitleEnding: '新增的症状' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的症状，需要特别关注奥' },
    gone: { title: IMPROVED_TITLE, subtitleEnding: '已改善的症状' },
  },
  {
    id: CHECK_CATEGORY.BAD_HABITS,
    title: '坏习惯',
    countField: 'badHabitCount',
    remarkIndex: 1,
    added: { title: '新增', subtitleEnding: '新增的坏习惯' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的坏习惯' },
    gone: { title: '已改善', subtitleEnding: '已改掉的坏习惯' },
  },
  {
    id: CHECK_CATEGORY.GOOD_HABITS,
    title: '好习惯',
    countField: 'goodHabitCount',
    remarkIndex: 0,
    added: { title: '新增', subtitleEnding: '新增的好习惯' },
    remaining: { title: '保持', subtitleEnding: '保持的好习惯' },
    gone: { title: '丢失', subtitleEnding: '丢失的好习惯' },
  },
  {
    id: CHECK_CATEGORY.HISTORY,
    title: '既往史',
    countField: 'diseaseCount',
    remarkIndex: 2,
    added: { title: '新增', subtitleEnding: '新增的既往史' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的既往史，需要特别关注奥', optionTitle: '保持' },
    gone: { title: '已改善', subtitleEnding: '已改善的既往史', optionTitle: '丢失' },
  },
]

/** Returns an empty string for an unknown category. */
export const getCategoryTitle = (id?: number) => CATEGORIES.find((category) => category.id === id)?.title ?? ''

/**
 * Returns the categories for which the form has asked. `remark` contains a flag for each optional category, such as
 * `1,0,1`.
 */
export function getAskedCategories(remark?: string): Category[] {
  const flags = remark ? remark.split(',') : []
  return CATEGORIES.filter(({ remarkIndex }) => remarkIndex === undefined || wasAsked(flags[remarkIndex]))
}

function wasAsked(flag: string | undefined): boolean {
  // The server may have sent fewer flags, or none. Then nobody knows, and the category is shown.
  if (flag === undefined) return true
  // An empty flag counts as 0.
  return Number(flag) !== 0
}

interface ChangeGroup extends GroupTexts {
  count: number
  items: CheckCategoryItem[]
}

/** Returns the groups of a category in the order in which all pages show them. */
export function getChangeGroups(check: CheckOverview, { countField, added, remaining, gone }: Category): ChangeGroup[] {
  const counts = check[countField] ?? {}
  return [
    { ...added, count: counts.addCount ?? 0, items: counts.addList ?? [] },
    { ...remaining, count: counts.willCount ?? 0, items: counts.willList ?? [] },
    { ...gone, count: counts.finishCount ?? 0, items: counts.finishList ?? [] },
  ]
}

/** Returns a text that invites the user to write a post about a category. */
export function getSharePrompt(categoryId: number): string {
  const verb = categoryId === CHECK_CATEGORY.GOOD_HABITS ? '保持' : '改善'
  return `分享一下您是如何${verb}这些${getCategoryTitle(categoryId)}的`
}
