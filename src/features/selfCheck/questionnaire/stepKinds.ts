import { getDiseaseList, getSelfCheckItem, selfCheckHabitList } from '@/apis/growth'
import { requireData, type Fields } from '@/apis/http'
import { toList } from '@/utils/lists'
import { symptomsToTags, type TagGroup } from '../tags'
import type { StepName } from './answers'
import type { StepQuery } from './stepQuery'

interface StepKind {
  title: string
  question: string
  loadGroups(query: StepQuery, promoteId?: string): Promise<TagGroup[]>
  /** The user has to select something. If the server sends nothing to select, the step is skipped with a toast. */
  isRequired?: boolean
  /** The server only gives the groups to users with a phone number. */
  needsPhone?: boolean
}

const HABIT_TYPE = { GOOD: 1, BAD: 2 }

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
  return selfCheckHabitPojoList.map((group) => ({ title: group.groupName, items: group.selfCheckHabitList ?? [] }))
}
