import { CHECK_CATEGORY, type CheckCategoryItem, type CheckOverview } from '@/apis/records/selfCheck'
import { comparedCategories, type ComparedCategory, type ComparedGroup } from '@/services/handovers/selfCheck'

/**
 * The result of a health self-check has four categories: symptoms, bad habits, good habits and past diseases. The items
 * of each category are compared with those of the previous check, which gives three groups: new items, those that are
 * still there, and those that are gone.
 */

interface GroupTexts {
  title: string
  /** Continues the sentence "最近两次自检表对比后…". */
  note: string
  /** The title of the group in `optionList` of the stored record, if it differs from `title`. */
  optionTitle?: string
}

interface Category {
  id: number
  title: string
  /** The field of a check that contains the category's items. */
  field: 'itemCount' | 'badHabitCount' | 'goodHabitCount' | 'diseaseCount'
  /** The position of the category in the field `remark` of a check. Missing for symptoms, for which every form asks. */
  remarkIndex?: number
  added: GroupTexts
  remaining: GroupTexts
  gone: GroupTexts
}

/** The title of the group of symptoms that are gone. */
export const IMPROVED_TITLE = '已改善'

export const CATEGORIES: Category[] = [
  {
    id: CHECK_CATEGORY.SYMPTOMS,
    title: '症状',
    field: 'itemCount',
    added: { title: '新增', note: '新增的症状' },
    remaining: { title: '待改善', note: '一直存在的症状，需要特别关注奥' },
    gone: { title: IMPROVED_TITLE, note: '已改善的症状' },
  },
  {
    id: CHECK_CATEGORY.BAD_HABITS,
    title: '坏习惯',
    field: 'badHabitCount',
    remarkIndex: 1,
    added: { title: '新增', note: '新增的坏习惯' },
    remaining: { title: '待改善', note: '一直存在的坏习惯' },
    gone: { title: '已改善', note: '已改掉的坏习惯' },
  },
  {
    id: CHECK_CATEGORY.GOOD_HABITS,
    title: '好习惯',
    field: 'goodHabitCount',
    remarkIndex: 0,
    added: { title: '新增', note: '新增的好习惯' },
    remaining: { title: '保持', note: '保持的好习惯' },
    gone: { title: '丢失', note: '丢失的好习惯' },
  },
  {
    id: CHECK_CATEGORY.HISTORY,
    title: '既往史',
    field: 'diseaseCount',
    remarkIndex: 2,
    added: { title: '新增', note: '新增的既往史' },
    remaining: { title: '待改善', note: '一直存在的既往史，需要特别关注奥', optionTitle: '保持' },
    gone: { title: '已改善', note: '已改善的既往史', optionTitle: '丢失' },
  },
]

/** Returns an empty string for an unknown category. */
export const getCategoryTitle = (id?: number) => CATEGORIES.find((category) => category.id === id)?.title ?? ''

/**
 * Returns the categories for which the form has asked. In `remark`, which may be `1,0,1`, a 0 or nothing between two
 * commas means that the form hasn't asked. If a part is missing altogether, the category is shown.
 */
export function getAskedCategories(remark?: string): Category[] {
  const parts = remark ? remark.split(',') : []
  return CATEGORIES.filter(({ remarkIndex }) => remarkIndex === undefined || Number(parts[remarkIndex]) !== 0)
}

interface CategoryGroup extends GroupTexts {
  count: number
  items: CheckCategoryItem[]
}

/** Returns the groups of a category in the order in which all pages show them. */
export function getGroups(check: CheckOverview, { field, added, remaining, gone }: Category): CategoryGroup[] {
  const counts = check[field] ?? {}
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

/** Stores the items of a result or a comparison for the pages of the categories, which load nothing from the server. */
export function storeCategories(check: CheckOverview) {
  comparedCategories.set(CATEGORIES.map((category) => toStoredCategory(check, category)))
}

/** Returns the groups of a category that `storeCategories` has stored. */
export function getStoredGroups(categoryId: number): ComparedGroup[] {
  const categories = comparedCategories.get() ?? []
  return categories.find(({ mainId }) => mainId === categoryId)?.allArrayList ?? []
}

function toStoredCategory(check: CheckOverview, category: Category): ComparedCategory {
  const { id, title, field } = category
  const { thisCount = 0, beforeCount = 0 } = check[field] ?? {}
  const groups = getGroups(check, category)
  const isSymptoms = id === CHECK_CATEGORY.SYMPTOMS
  // The other fields belong to the format of the stored record. The app itself only reads `mainId` and `allArrayList`.
  return {
    mainTitle: isSymptoms ? '自检症状' : title,
    showMore: true,
    mainId: id,
    optionList: [
      { title: '本次', count: thisCount },
      { title: '上次', count: beforeCount },
      ...groups.map((group) => ({ title: group.optionTitle ?? group.title, count: group.count })),
    ],
    allArrayList: groups.map((group) => ({
      title: group.title,
      subTitle: `最近两次自检表对比后${group.note}`,
      // Not `group.count`, because the page shows these items below the number.
      count: group.items.length,
      list: isSymptoms ? group.items.map((item) => ({ ...item, isKicked: false })) : group.items,
    })),
  }
}
