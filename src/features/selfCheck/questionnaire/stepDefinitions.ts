/**
 * What each step of a health self-check asks, and how it loads the tags, such as symptoms, from which the user selects.
 */

import { requireData } from '@/apis/http'
import { HABIT_TYPE } from '@/apis/records/selfCheck'
import { getDiseaseList, getSelfCheckItem, selfCheckHabitList } from '@/apis/selfCheck'
import { toList } from '@/utils/lists'
import { symptomsToTags, type TagGroup } from '../tags'
import type { StepName } from './answers'
import type { StepQuery } from './stepQuery'

interface StepDefinition {
  title: string
  question: string
  /**
   * `firstStepPromoteId` is the promoter in the query of the page itself. Only the first step has one there. Later
   * steps find the promoter in `query.nextPageObj`.
   */
  loadGroups(query: StepQuery, firstStepPromoteId?: string): Promise<TagGroup[]>
  /** The user has to select at least one tag. */
  isRequired?: boolean
  /**
   * If the server requires a phone number, the page asks the user for it. The other steps only show the server's
   * message and a button to retry.
   */
  asksForPhone?: boolean
}

export const STEP_DEFINITIONS: Record<StepName, StepDefinition> = {
  symptoms: {
    title: '身体语言自检',
    question: '最近身体有哪些信号？',
    isRequired: true,
    async loadGroups({ sex, id }, firstStepPromoteId = '') {
      const { selfCheckItemList = [] } = requireData(await getSelfCheckItem({ sex, promoteId: firstStepPromoteId, id }))
      return selfCheckItemList.map((group) => ({
        title: group.key,
        items: symptomsToTags(group.selfCheckItemPojoList),
      }))
    },
  },
  diseases: {
    title: '既往史',
    question: '曾经有过哪些病症？',
    async loadGroups({ id }) {
      // For a form without diseases, the server may send `null` instead of an empty list.
      const groups = toList(await getDiseaseList({ id }))
      return groups.map((group) => ({ title: group.name, items: group.diseaseVOList ?? [] }))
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
    asksForPhone: true,
    async loadGroups({ id, nextPageObj: { promoteId, friendId } }) {
      const groups = await loadHabitGroups({
        habitType: HABIT_TYPE.GOOD,
        id,
        // Empty ids must not be sent.
        promoteId: promoteId || undefined,
        friendId: friendId || undefined,
      })
      // Only this step hides groups without tags. The others show their titles.
      return groups.filter(({ items }) => items.length)
    },
  },
}

interface HabitFields {
  habitType: number
  id: string
  promoteId?: string
  friendId?: string
}

async function loadHabitGroups(fields: HabitFields): Promise<TagGroup[]> {
  const { selfCheckHabitPojoList = [] } = requireData(await selfCheckHabitList({ ...fields }))
  return selfCheckHabitPojoList.map((group) => ({ title: group.groupName, items: group.selfCheckHabitList ?? [] }))
}
