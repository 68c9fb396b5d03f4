import type { CheckCategoryItem, CheckOverview } from '@/apis/records/selfCheck'
import { storage } from '@/platform/storage'

export const CATEGORY = { SYMPTOMS: 1, BAD_HABITS: 2, GOOD_HABITS: 3, HISTORY: 4 } as const

type Three = [added: string, stayed: string, gone: string]
interface Category {
  id: number
  title: string
  mainTitle: string
  field: 'itemCount' | 'badHabitCount' | 'goodHabitCount' | 'diseaseCount'
  /** Its place in a check's `remark`; symptoms are always asked. */
  flag?: number
  /** The captions of its three groups, and of their counts where those differ. */
  groups: Three
  counts?: Three
  /** What follows "最近两次自检表对比后". */
  notes: Three
}

export const IMPROVED = '已改善'
const TO_IMPROVE: Three = ['新增', '待改善', IMPROVED]
const TO_KEEP: Three = ['新增', '保持', '丢失']

export const CATEGORIES: Category[] = [
  {
    id: CATEGORY.SYMPTOMS,
    title: '症状',
    mainTitle: '自检症状',
    field: 'itemCount',
    groups: TO_IMPROVE,
    notes: ['新增的症状', '一直存在的症状，需要特别关注奥', '已改善的症状'],
  },
  {
    id: CATEGORY.BAD_HABITS,
    title: '坏习惯',
    mainTitle: '坏习惯',
    field: 'badHabitCount',
    flag: 1,
    groups: TO_IMPROVE,
    notes: ['新增的坏习惯', '一直存在的坏习惯', '已改掉的坏习惯'],
  },
  {
    id: CATEGORY.GOOD_HABITS,
    title: '好习惯',
    mainTitle: '好习惯',
    field: 'goodHabitCount',
    flag: 0,
    groups: TO_KEEP,
    notes: ['新增的好习惯', '保持的好习惯', '丢失的好习惯'],
  },
  {
    id: CATEGORY.HISTORY,
    title: '既往史',
    mainTitle: '既往史',
    field: 'diseaseCount',
    flag: 2,
    groups: TO_IMPROVE,
    counts: TO_KEEP,
    notes: ['新增的既往史', '一直存在的既往史，需要特别关注奥', '已改善的既往史'],
  },
]

export const categoryTitle = (id?: number) => CATEGORIES.find((one) => one.id === id)?.title ?? ''

/** A part of `remark` that is 0 or empty hides its category; a missing one doesn't. */
export function askedCategories(remark?: string): Category[] {
  const flags = remark ? remark.split(',') : []
  return CATEGORIES.filter(({ flag }) => flag === undefined || Number(flags[flag]) !== 0)
}

export function changeCounts(check: CheckOverview, { field }: Category): number[] {
  const { addCount = 0, willCount = 0, finishCount = 0 } = check[field] ?? {}
  return [addCount, willCount, finishCount]
}

export const sharePrompt = (id: number) =>
  `分享一下您是如何${id === CATEGORY.GOOD_HABITS ? '保持' : '改善'}这些${categoryTitle(id)}的`

export interface ImproveSection {
  title: string
  subTitle: string
  count: number
  list: Array<CheckCategoryItem & { isKicked?: boolean }>
}

interface ImproveCategory {
  mainTitle: string
  showMore: boolean
  mainId: number
  optionList: Array<{ title: string; count: number }>
  allArrayList: ImproveSection[]
}

function improveCategory(check: CheckOverview, category: Category): ImproveCategory {
  const { id, mainTitle, field, groups, counts = groups, notes } = category
  const { thisCount = 0, beforeCount = 0, addList = [], willList = [], finishList = [] } = check[field] ?? {}
  const numbers = [thisCount, beforeCount, ...changeCounts(check, category)]
  return {
    mainTitle,
    showMore: true,
    mainId: id,
    optionList: ['本次', '上次', ...counts].map((title, i) => ({ title, count: numbers[i] })),
    allArrayList: [addList, willList, finishList].map((list, i) => ({
      title: groups[i],
      subTitle: `最近两次自检表对比后${notes[i]}`,
      count: list.length,
      list: id === CATEGORY.SYMPTOMS ? list.map((item) => ({ ...item, isKicked: false })) : list,
    })),
  }
}

const HANDED_OVER = 'localNewList'

/** The category pages ask the server nothing: they read what the result or the comparison leaves here. */
export const handOverCategories = (check: CheckOverview) =>
  storage.set(
    HANDED_OVER,
    CATEGORIES.map((category) => improveCategory(check, category)),
  )

export const handedSections = (id: number): ImproveSection[] =>
  storage.get<ImproveCategory[]>(HANDED_OVER)?.find(({ mainId }) => mainId === id)?.allArrayList ?? []
