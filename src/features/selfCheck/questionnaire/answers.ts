import { storage } from '@/platform/storage'

/**
 * What each step hands over to the last page, which submits the check: the selected ids, and whether the step was asked at
 * all. They are stored like drafts, because these stay when the server ends a login between two steps.
 */
const STORAGE_KEYS = {
  symptoms: { ids: 'symptom', wasAsked: undefined },
  history: { ids: 'medicalListData', wasAsked: 'medicalState' },
  badHabits: { ids: 'badHabit', wasAsked: 'badHabitState' },
  goodHabits: { ids: 'goodHabit', wasAsked: 'goodHabitState' },
} as const

export type StepName = keyof typeof STORAGE_KEYS

export const storeAnswers = (step: StepName, ids: number[]) => storage.setDraft(STORAGE_KEYS[step].ids, ids)

/** Remembers whether the form asks this step. If it doesn't, older answers are removed. */
export function setStepAsked(step: StepName, wasAsked: boolean) {
  const key = STORAGE_KEYS[step].wasAsked
  if (key) storage.setDraft(key, Number(wasAsked))
  if (!wasAsked) storeAnswers(step, [])
}

/** Call this before the first step. The stored answers may belong to another person's check. */
export function clearAnswers() {
  for (const step of Object.keys(STORAGE_KEYS) as StepName[]) setStepAsked(step, false)
}

/** The answers of all steps, in the fields that the server expects. */
export function readAnswers() {
  const getIds = (step: StepName) => storage.get<number[]>(STORAGE_KEYS[step].ids) ?? []
  const { goodHabits, badHabits, history } = STORAGE_KEYS
  return {
    itemIds: getIds('symptoms'),
    habitIds: [...getIds('goodHabits'), ...getIds('badHabits')],
    diseaseIds: getIds('history'),
    remark: [goodHabits, badHabits, history].map(({ wasAsked }) => storage.get<number>(wasAsked) ?? 0),
  }
}
