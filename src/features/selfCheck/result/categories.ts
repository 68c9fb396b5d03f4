import type { CheckOverview } from '@/apis/records/selfCheck'
import { comparedCategories, type ComparedCategory, type ComparedGroup } from '@/services/handovers'

/** A check asks for symptoms, habits and the medical history. Its result compares each of them with the previous check. */
export const CATEGORY = { SYMPTOMS: 1, BAD_HABITS: 2, GOOD_HABITS: 3, HISTORY: 4 } as const

/** One text for each group of items: those that are new since the previous check, still there, and gone. */
type GroupTexts = [added: string, remaining: string, gone: string]

interface Category {
  id: number
  title: string
  mainTitle: string
  /** The field of a check that has the category's items. */
  field: 'itemCount' | 'badHabitCount' | 'goodHabitCount' | 'diseaseCount'
  /** Index in the list `remark` of a check, which says whether the category was asked. Symptoms always are. */
  remarkIndex?: number
  groupTitles: GroupTexts
  /** The titles beside the number of items, if they differ from `groupTitles`. */
  countTitles?: GroupTexts
  /** Continue the sentence "最近两次自检表对比后…". */
  groupNotes: GroupTexts
}

export const IMPROVED_TITLE = '已改善'
const TITLES_TO_IMPROVE: GroupTexts = ['新增', '待改善', IMPROVED_TITLE]
const TITLES_TO_KEEP: GroupTexts = ['新增', '保持', '丢失']

export const CATEGORIES: Category[] = [
  {
    id: CATEGORY.SYMPTOMS,
    title: '症状',
    mainTitle: '自检症状',
    field: 'itemCount',
    groupTitles: TITLES_TO_IMPROVE,
    groupNotes: ['新增的症状', '一直存在的症状，需要特别关注奥', '已改善的症状'],
  },
  {
    id: CATEGORY.BAD_HABITS,
    title: '坏习惯',
    mainTitle: '坏习惯',
    field: 'badHabitCount',
    remarkIndex: 1,
    groupTitles: TITLES_TO_IMPROVE,
    groupNotes: ['新增的坏习惯', '一直存在的坏习惯', '已改掉的坏习惯'],
  },
  {
    id: CATEGORY.GOOD_HABITS,
    title: '好习惯',
    mainTitle: '好习惯',
    field: 'goodHabitCount',
    remarkIndex: 0,
    groupTitles: TITLES_TO_KEEP,
    groupNotes: ['新增的好习惯', '保持的好习惯', '丢失的好习惯'],
  },
  {
    id: CATEGORY.HISTORY,
    title: '既往史',
    mainTitle: '既往史',
    field: 'diseaseCount',
    remarkIndex: 2,
    groupTitles: TITLES_TO_IMPROVE,
    countTitles: TITLES_TO_KEEP,
    groupNotes: ['新增的既往史', '一直存在的既往史，需要特别关注奥', '已改善的既往史'],
  },
]

export const getCategoryTitle = (id?: number) => CATEGORIES.find((category) => category.id === id)?.title ?? ''

/** The categories that a check asked for. In `remark`, 0 and an empty part mean no, and a missing part means yes. */
export function getAskedCategories(remark?: string): Category[] {
  const parts = remark ? remark.split(',') : []
  return CATEGORIES.filter(({ remarkIndex }) => remarkIndex === undefined || Number(parts[remarkIndex]) !== 0)
}

/** The number of items in each of the three groups. */
export function getGroupCounts(check: CheckOverview, { field }: Category): number[] {
  const { addCount = 0, willCount = 0, finishCount = 0 } = check[field] ?? {}
  return [addCount, willCount, finishCount]
}

/** Invites the user to write a post about a category. */
export function getSharePrompt(categoryId: number) {
  const verb = categoryId === CATEGORY.GOOD_HABITS ? '保持' : '改善'
  return `分享一下您是如何${verb}这些${getCategoryTitle(categoryId)}的`
}

/** Stores the items of a result or a comparison for the pages of the categories, which load nothing from the server. */
export function storeCategories(check: CheckOverview) {
  const categories = CATEGORIES.map((category) => toImproveCategory(check, category))
  comparedCategories.set(categories)
}

export function getStoredSections(categoryId: number): ComparedGroup[] {
  const categories = comparedCategories.get() ?? []
  return categories.find(({ mainId }) => mainId === categoryId)?.allArrayList ?? []
}

function toImproveCategory(check: CheckOverview, category: Category): ComparedCategory {
  const { id, mainTitle, field, groupTitles, countTitles = groupTitles, groupNotes } = category
  const { thisCount = 0, beforeCount = 0, addList = [], willList = [], finishList = [] } = check[field] ?? {}
  const counts = [thisCount, beforeCount, ...getGroupCounts(check, category)]
  return {
    mainTitle,
    showMore: true,
    mainId: id,
    optionList: ['本次', '上次', ...countTitles].map((title, index) => ({ title, count: counts[index] })),
    allArrayList: [addList, willList, finishList].map((items, index) => ({
      title: groupTitles[index],
      subTitle: `最近两次自检表对比后${groupNotes[index]}`,
      count: items.length,
      list: id === CATEGORY.SYMPTOMS ? items.map((item) => ({ ...item, isKicked: false })) : items,
    })),
  }
}
