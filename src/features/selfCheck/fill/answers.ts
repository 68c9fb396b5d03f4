import { storage } from '@/platform/storage'

/**
 * What the steps of the present fill leave for its submission: the chosen ids, and whether the step was asked.
 * They are drafts, since a login may end between two steps.
 */
const RECORDS = {
  symptoms: { ids: 'symptom', asked: undefined },
  history: { ids: 'medicalListData', asked: 'medicalState' },
  badHabits: { ids: 'badHabit', asked: 'badHabitState' },
  goodHabits: { ids: 'goodHabit', asked: 'goodHabitState' },
} as const

export type StepName = keyof typeof RECORDS

export const keepAnswers = (step: StepName, ids: number[]) => storage.setDraft(RECORDS[step].ids, ids)

/** A step that isn't asked has no answers either. */
export function noteAsked(step: StepName, asked: boolean) {
  const key = RECORDS[step].asked
  if (key) storage.setDraft(key, Number(asked))
  if (!asked) keepAnswers(step, [])
}

/** When a fill starts: nothing of an earlier one, perhaps another person's, may go out with it. */
export function clearAnswers() {
  for (const step of Object.keys(RECORDS) as StepName[]) noteAsked(step, false)
}

export function readAnswers() {
  const ids = (step: StepName) => storage.get<number[]>(RECORDS[step].ids) ?? []
  const { goodHabits, badHabits, history } = RECORDS
  return {
    itemIds: ids('symptoms'),
    habitIds: [...ids('goodHabits'), ...ids('badHabits')],
    diseaseIds: ids('history'),
    remark: [goodHabits, badHabits, history].map(({ asked }) => storage.get<number>(asked) ?? 0),
  }
}
