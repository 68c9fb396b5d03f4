/**
 * What each step of a health self-check asks, and how it loads the tags, such as symptoms, from which the user selects.
 */

import { requireData, type Fields } from '@/apis/http'
import { HABIT_TYPE } from '@/apis/records/selfCheck'
import { getDiseaseList, getSymptoms, selfCheckHabitList } from '@/apis/selfCheck'
import { toList } from '@/utils/lists'
import { symptomsToTags, type TagGroup } from '../tags'
import type { StepName } from './answers'
import type { StepQuery } from './stepQuery'

export interface StepDefinition {
  title: string
  question: string
  loadGroups(query: StepQuery): Promise<TagGroup[]>
  /** Whether the user has to select at least one tag. */
  isRequired?: boolean
  /**
   * Whether the page asks the user for a phone number if the server requires one. The other steps only show the
   * server's message and a button to retry.
   */
  asksForPhone?: boolean
}

/** In the order of the main form. Other forms may have another order, or fewer steps: see `stepPaths.ts`. */
export const STEP_DEFINITIONS: Record<StepName, StepDefinition> = {
  goodHabits: {
    title: '好习惯自检',
    question: '已经养成了哪些好习惯？',
    asksForPhone: true,
    async loadGroups({ id, context: { promoteId, friendId } }) {
      const groups = await loadHabitGroups({
        habitType: HABIT_TYPE.GOOD,
        id,
        // This endpoint must not get empty ids. Fields with `undefined` aren't sent.
        promoteId: promoteId || undefined,
        friendId: friendId || undefined,
      })
      // Only this step hides groups without tags. The others show their titles.
      return groups.filter(({ items }) => items.length)
    },
  },
  badHabits: {
    title: '坏习惯自检',
    question: '有哪些想改掉的习惯？',
    loadGroups: ({ id }) => loadHabitGroups({ habitType: HABIT_TYPE.BAD, id }),
  },
  symptoms: {
    title: '身体语言自检',
    question: '最近身体有哪些信号？',
    isRequired: true,
    // This endpoint expects a `promoteId` in any case. It is empty if there is no promoter.
    async loadGroups({ sex, id, promoteId = '' }) {
      const { selfCheckItemList } = requireData(await getSymptoms({ sex, promoteId, id }))
      return toList(selfCheckItemList).map((group) => ({
        title: group.key,
        items: symptomsToTags(group.selfCheckItemPojoList),
      }))
    },
  },
  diseases: {
    title: '既往史',
    question: '曾经有过哪些病症？',
    async loadGroups({ id }) {
      const response = await getDiseaseList({ id }) // Rejects if the request fails.
      // For a form without diseases, the server may send `null` instead of an empty list.
      const groups = toList(response)
      return groups.map((group) => ({ title: group.name, items: toList(group.diseaseVOList) }))
    },
  },
}

async function loadHabitGroups(fields: Fields): Promise<TagGroup[]> {
  const { selfCheckHabitPojoList } = requireData(await selfCheckHabitList(fields))
  return toList(selfCheckHabitPojoList).map((group) => ({
    title: group.groupName,
    items: toList(group.selfCheckHabitList),
  }))
}
