import { requireData, type Fields } from '@/apis/http'
import { HABIT_TYPE } from '@/apis/records/selfCheck'
import { getDiseaseList, getSelfCheckItem, selfCheckHabitList } from '@/apis/selfCheck'
import { toList } from '@/utils/lists'
import { symptomsToTags, type TagGroup } from '../tags'
import type { StepName } from './answers'
import type { StepQuery } from './stepQuery'

/** What the steps of a health self-check ask. In every step, the user selects tags, such as symptoms. */

interface StepKind {
  title: string
  question: string
  /**
   * Loads the tags. `promoteId` is the user whose link has led to the check. Only the first step has this parameter in
   * its own query. Later steps find the same id in `query.nextPageObj`.
   */
  loadGroups(query: StepQuery, promoteId?: string): Promise<TagGroup[]>
  /** The user has to select at least one tag. If there are no tags, a toast says so before the step is skipped. */
  isRequired?: boolean
  /** The server only sends the tags to users with a phone number. */
  needsPhone?: boolean
}

export const STEP_KINDS: Record<StepName, StepKind> = {
  symptoms: {
    title: '身体语言自检',
    question: '最近身体有哪些信号？',
    isRequired: true,
    async loadGroups({ sex, id }, promoteId = '') {
      const { selfCheckItemList = [] } = requireData(await getSelfCheckItem({ sex, promoteId, id }))
      return selfCheckItemList.map(({ key, selfCheckItemPojoList }) => ({
        title: key,
        items: symptomsToTags(selfCheckItemPojoList),
      }))
    },
  },
  history: {
    title: '既往史',
    question: '曾经有过哪些病症？',
    async loadGroups({ id }) {
      const groups = toList(await getDiseaseList({ id }))
      return groups.map(({ name, diseaseVOList = [] }) => ({ title: name, items: diseaseVOList }))
    },
  },
  badHabits: {
    title: '坏习惯自检',
    question: '有哪些想改掉的习惯？',
    loadGroups: ({ id }) => loadHabitGroups({ habitType: HABIT_TYPE.BAD, id }),
  },
  goodHabits: {
    title: '好习惯自检',
    question: '已经养成了哪些好习惯？',
    needsPhone: true,
    async loadGroups({ id, nextPageObj: { promoteId, friendId } }) {
      const groups = await loadHabitGroups({
        habitType: HABIT_TYPE.GOOD,
        id,
        promoteId: promoteId || undefined,
        friendId: friendId || undefined,
      })
      return groups.filter(({ items }) => items.length)
    },
  },
}

async function loadHabitGroups(fields: Fields): Promise<TagGroup[]> {
  const { selfCheckHabitPojoList = [] } = requireData(await selfCheckHabitList(fields))
  return selfCheckHabitPojoList.map(({ groupName, selfCheckHabitList: habits = [] }) => ({
    title: groupName,
    items: habits,
  }))
}
