/**
 * The answers in the health self-check that the user is filling in. Each step stores its answers on the phone, and the
 * last page submits them together.
 *
 * There is only one set of answers. The selections with which a user can resume an interrupted check are stored
 * separately, for each form and person: see `drafts.ts`.
 */

import { storage } from '@/platform/storage'

/**
 * The keys in local storage. The value at `idsKey` contains the ids that the user has selected. The value at `flagKey`
 * is 1 if the form asks for this step, and otherwise 0.
 */
const STORAGE_KEYS = {
  // Every form asks for symptoms, so there is no flag.
  symptoms: { idsKey: 'symptom', flagKey: undefined },
  diseases: { idsKey: 'medicalListData', flagKey: 'medicalState' },
  badHabits: { idsKey: 'badHabit', flagKey: 'badHabitState' },
  goodHabits: { idsKey: 'goodHabit', flagKey: 'goodHabitState' },
} as const

export type StepName = keyof typeof STORAGE_KEYS
type StepWithFlag = Exclude<StepName, 'symptoms'>
const STEP_NAMES = Object.keys(STORAGE_KEYS) as StepName[]

export function storeAnswers(step: StepName, ids: number[]) {
  // Unlike `set`, `setDraft` keeps the answers on the phone if the login expires between two steps.
  storage.setDraft(STORAGE_KEYS[step].idsKey, ids)
}

function storeAskedFlag(step: StepName, flag: 0 | 1) {
  const { flagKey } = STORAGE_KEYS[step]
  if (flagKey) storage.setDraft(flagKey, flag)
}

export const markStepAsked = (step: StepName) => storeAskedFlag(step, 1)

/** Removes the answers of a step, and stores that the form doesn't ask for it. */
export function resetStep(step: StepName) {
  storeAskedFlag(step, 0)
  storeAnswers(step, [])
}

/** Call this before the first step, since the stored answers may belong to another person's check. */
export function clearAnswers() {
  for (const step of STEP_NAMES) resetStep(step)
}

/** Returns the answers of all steps in the fields that the server expects. */
export function readAnswers() {
  const getSelectedIds = (step: StepName) => storage.get<number[]>(STORAGE_KEYS[step].idsKey) ?? []
  const getAskedFlag = (step: StepWithFlag) => storage.get<number>(STORAGE_KEYS[step].flagKey) ?? 0
  return {
    itemIds: getSelectedIds('symptoms'),
    habitIds: [...getSelectedIds('goodHabits'), ...getSelectedIds('badHabits')],
    diseaseIds: getSelectedIds('diseases'),
    // Tells the server which of the optional steps the form contains. The order is fixed.
    remark: [getAskedFlag('goodHabits'), getAskedFlag('badHabits'), getAskedFlag('diseases')],
  }
}
