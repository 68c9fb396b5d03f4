import { storage } from '@/platform/storage'

/**
 * The answers of each step of a check. The steps store them on the phone, and the last page submits them together.
 *
 * They are stored as drafts, so that they stay on the phone if the login ends between two steps.
 */

/**
 * `ids` is the storage key of the selected ids, and `wasAsked` that of the flag whether the form has asked the step at
 * all.
 */
const STORAGE_KEYS = {
  // Every form asks for symptoms, so there is no flag.
  symptoms: { ids: 'symptom', wasAsked: undefined },
  history: { ids: 'medicalListData', wasAsked: 'medicalState' },
  badHabits: { ids: 'badHabit', wasAsked: 'badHabitState' },
  goodHabits: { ids: 'goodHabit', wasAsked: 'goodHabitState' },
} as const

export type StepName = keyof typeof STORAGE_KEYS
const STEP_NAMES = Object.keys(STORAGE_KEYS) as StepName[]

export const storeAnswers = (step: StepName, ids: number[]) => storage.setDraft(STORAGE_KEYS[step].ids, ids)

/**
 * Stores whether the form asks a step. If it doesn't, this removes the step's answers, which belong to an earlier
 * check.
 */
export function setStepAsked(step: StepName, wasAsked: boolean) {
  const key = STORAGE_KEYS[step].wasAsked
  if (key) storage.setDraft(key, Number(wasAsked))
  if (!wasAsked) storeAnswers(step, [])
}

/** Call this before the first step, since the stored answers may belong to another person's check. */
export function clearAnswers() {
  for (const step of STEP_NAMES) setStepAsked(step, false)
}

/** Returns the answers of all steps in the fields that the server expects. */
export function readAnswers() {
  const getIds = (step: StepName) => storage.get<number[]>(STORAGE_KEYS[step].ids) ?? []
  const getAskedFlag = (step: Exclude<StepName, 'symptoms'>) => storage.get<number>(STORAGE_KEYS[step].wasAsked) ?? 0
  return {
    itemIds: getIds('symptoms'),
    habitIds: [...getIds('goodHabits'), ...getIds('badHabits')],
    diseaseIds: getIds('history'),
    remark: [getAskedFlag('goodHabits'), getAskedFlag('badHabits'), getAskedFlag('history')],
  }
}
