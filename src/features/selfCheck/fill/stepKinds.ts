import { getDiseaseList, getSelfCheckItem, selfCheckHabitList } from '@/apis/growth'
import { required } from '@/apis/http'
import { listOf } from '@/utils/lists'
import { symptomTags, type TagGroup } from '../tags'
import type { StepName } from './answers'
import type { Fill } from './query'

interface StepKind {
  title: string
  question: string
  load(fill: Fill, promoteId?: string): Promise<TagGroup[]>
  /** It wants a choice, and says so when it has nothing to offer. */
  required?: boolean
  /** The server gives it only to members with a phone. */
  needsPhone?: boolean
}

const HABIT_TYPE = { GOOD: 1, BAD: 2 }

async function habits(fields: Record<string, unknown>): Promise<TagGroup[]> {
  const { selfCheckHabitPojoList = [] } = required(await selfCheckHabitList(fields))
  return selfCheckHabitPojoList.map((group) => ({ title: group.groupName, items: group.selfCheckHabitList ?? [] }))
}

export const STEP_KINDS: Record<StepName, StepKind> = {
  symptoms: {
    title: '身体语言自检',
    question: '最近身体有哪些信号？',
    required: true,
    async load({ sex, id }, promoteId = '') {
      const { selfCheckItemList = [] } = required(await getSelfCheckItem({ sex, promoteId, id }))
      return selfCheckItemList.map((one) => ({ title: one.key, items: symptomTags(one.selfCheckItemPojoList) }))
    },
  },
  history: {
    title: '既往史',
    question: '曾经有过哪些病症？',
    async load({ id }) {
      const groups = listOf(await getDiseaseList({ id }))
      return groups.map(({ name, diseaseVOList = [] }) => ({ title: name, items: diseaseVOList }))
    },
  },
  badHabits: {
    title: '坏习惯自检',
    question: '有哪些想改掉的习惯？',
    load: ({ id }) => habits({ habitType: HABIT_TYPE.BAD, id }),
  },
  goodHabits: {
    title: '好习惯自检',
    question: '已经养成了哪些好习惯？',
    needsPhone: true,
    async load({ id, nextPageObj: { promoteId, friendId } }) {
      const groups = await habits({
        habitType: HABIT_TYPE.GOOD,
        id,
        promoteId: promoteId || undefined,
        friendId: friendId || undefined,
      })
      return groups.filter(({ items }) => items.length)
    },
  },
}
