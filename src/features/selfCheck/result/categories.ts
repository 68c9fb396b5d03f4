/**
 * The four categories in the result of a health self-check: symptoms, bad habits, good habits and past diseases. The
 * items of each category are compared with those of the previous check, which gives three groups: new items, those that
 * are still there, and those that are gone.
 */

import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import type { CheckCategoryItem, CheckOverview } from '@/apis/records/selfCheckResults'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'

interface GroupTexts {
  title: string
  /** Completes the subtitle, which begins with "最近两次自检表对比后" (compared with your previous check). */
  subtitleEnding: string
  /**
   * Only for the unused field `optionList` of the stored record, where some titles differ: see `storedCategories.ts`.
   */
  optionTitle?: string
}

export interface Category {
  id: number
  title: string
  /** The field of a check that compares the items of the category with those of the previous check. */
  comparisonField: 'itemCount' | 'badHabitCount' | 'goodHabitCount' | 'diseaseCount'
  /**
   * The position of the category's flag in the field `remark` of a check, such as `1,0,1`. The flag is 1 if the form
   * has asked for this category. Every form asks for symptoms, so they have no flag.
   */
  askedFlagIndex?: number
  added: GroupTexts
  remaining: GroupTexts
  gone: GroupTexts
}

/**
 * The title of the symptoms that have improved. The page with one group of symptoms recognizes them by this title,
 * which is in its query, and then invites the user to write a post.
 */
export const IMPROVED_TITLE = '已改善'

export const CATEGORIES: Category[] = [
  {
    id: CHECK_CATEGORY.SYMPTOMS,
    title: '症状',
    comparisonField: 'itemCount',
    added: { title: '新增', subtitleEnding: '新增的症状' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的症状，需要特别关注奥' },
    gone: { title: IMPROVED_TITLE, subtitleEnding: '已改善的症状' },
  },
  {
    id: CHECK_CATEGORY.BAD_HABITS,
    title: '坏习惯',
    comparisonField: 'badHabitCount',
    askedFlagIndex: 1,
    added: { title: '新增', subtitleEnding: '新增的坏习惯' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的坏习惯' },
    gone: { title: IMPROVED_TITLE, subtitleEnding: '已改掉的坏习惯' },
  },
  {
    id: CHECK_CATEGORY.GOOD_HABITS,
    title: '好习惯',
    comparisonField: 'goodHabitCount',
    askedFlagIndex: 0,
    added: { title: '新增', subtitleEnding: '新增的好习惯' },
    remaining: { title: '保持', subtitleEnding: '保持的好习惯' },
    gone: { title: '丢失', subtitleEnding: '丢失的好习惯' },
  },
  {
    id: CHECK_CATEGORY.HISTORY,
    title: '既往史',
    comparisonField: 'diseaseCount',
    askedFlagIndex: 2,
    added: { title: '新增', subtitleEnding: '新增的既往史' },
    remaining: { title: '待改善', subtitleEnding: '一直存在的既往史，需要特别关注奥', optionTitle: '保持' },
    gone: { title: IMPROVED_TITLE, subtitleEnding: '已改善的既往史', optionTitle: '丢失' },
  },
]

/** Returns the category with this id, which must exist. */
export const getCategory = (id: CodeOf<typeof CHECK_CATEGORY>): Category =>
  CATEGORIES.find((category) => category.id === id)!

/** Returns the title of a category, or an empty string if the id, which comes from the server or a link, is unknown. */
export const getCategoryTitle = (id?: number) => CATEGORIES.find((category) => category.id === id)?.title ?? ''

/** Returns the categories for which the form has asked. `askedFlagIndex` explains `remark`. */
export function getAskedCategories(remark?: string): Category[] {
  const flags = remark ? remark.split(',') : []
  return CATEGORIES.filter(({ askedFlagIndex }) => askedFlagIndex === undefined || wasAsked(flags[askedFlagIndex]))
}

function wasAsked(flag: string | undefined): boolean {
  // The server may have sent fewer flags, or none. Then nobody knows, and the category is shown.
  if (flag === undefined) return true
  // An empty flag counts as 0.
  return Number(flag) !== 0
}

export interface ChangeGroup extends GroupTexts {
  count: number
  items: CheckCategoryItem[]
}

/** Returns the groups of a category in the order in which all pages show them. */
export function getChangeGroups(check: CheckOverview, category: Category): ChangeGroup[] {
  const { comparisonField, added, remaining, gone } = category
  const comparison = check[comparisonField] ?? {}
  // In the server's names, "will" means items that are still there, and "finish" those that are gone.
  return [
    { ...added, count: comparison.addCount ?? 0, items: toList(comparison.addList) },
    { ...remaining, count: comparison.willCount ?? 0, items: toList(comparison.willList) },
    { ...gone, count: comparison.finishCount ?? 0, items: toList(comparison.finishList) },
  ]
}

/** Returns a text that invites the user to write a post about a category. */
export function getSharePrompt(categoryId: number): string {
  const verb = categoryId === CHECK_CATEGORY.GOOD_HABITS ? '保持' : '改善'
  return `分享一下您是如何${verb}这些${getCategoryTitle(categoryId)}的`
}
