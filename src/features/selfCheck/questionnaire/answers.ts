import { storage } from '@/platform/storage'

/**
 * The answers in a health self-check. Each step stores its answers on the phone, and the last page submits them
 * together.
 *
 * They are stored as drafts, so that they stay on the phone if the login ends between two steps.
 */

/**
 * The keys in local storage. Under `selectedIds`, a step stores what the user has selected. Under `askedFlag`, it
 * stores whether the form contains the step at all: 1 or 0.
 */
const STORAGE_KEYS = {
  // Every form asks for symptoms, so there is no flag.
  symptoms: { selectedIds: 'symptom', askedFlag: undefined },
  history: { selectedIds: 'medicalListData', askedFlag: 'medicalState' },
  badHabits: { selectedIds: 'badHabit', askedFlag: 'badHabitState' },
  goodHabits: { selectedIds: 'goodHabit', askedFlag: 'goodHabitState' },
} as const

export type StepName = keyof typeof STORAGE_KEYS
const STEP_NAMES = Object.keys(STORAGE_KEYS) as StepName[]

export const storeAnswers = (step: StepName, ids: number[]) => storage.setDraft(STORAGE_KEYS[step].selectedIds, ids)

/**
 * Stores whether the user was asked the question of this step. If not, the stored answers belong to an earlier check,
 * and are removed.
 */
export function setStepAsked(step: StepName, wasAsked: boolean) {
  const key = STORAGE_KEYS[step].askedFlag
  if (key) storage.setDraft(key, Number(wasAsked))
  if (!wasAsked) storeAnswers(step, [])
}

/** Call this before the first step, since the stored answers may belong to another person's check. */
export function clearAnswers() {
  for (const step of STEP_NAMES) setStepAsked(step, false)
}

/** Returns the answers of all steps in the fields that the server expects. */
export function readAnswers() {
  const getSelectedIds = (step: StepName) => storage.get<number[]>(STORAGE_KEYS[step].selectedIds) ?? []
  const getAskedFlag = (step: Exclude<StepName, 'symptoms'>) => storage.get<number>(STORAGE_KEYS[step].askedFlag) ?? 0
  return {
    itemIds: getSelectedIds('symptoms'),
    habitIds: [...getSelectedIds('goodHabits'), ...getSelectedIds('badHabits')],
    diseaseIds: getSelectedIds('history'),
    // Tells the server which of the optional steps the form contains. The order is fixed.
    remark: [getAskedFlag('goodHabits'), getAskedFlag('badHabits'), getAskedFlag('history')],
  }
}
