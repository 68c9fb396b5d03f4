/**
 * The answers in the health self-check that the user is filling in. Each step stores its answers on the phone, and the
 * last page submits them together.
 *
 * There is only one set of answers. The selections with which a user can resume an interrupted check are stored
 * separately, for each form and person: see `drafts.ts`.
 */

import { storage } from '@/platform/storage'

/**
 * The keys in local storage. `selectedIds` is for the ids that the user has selected, and `askedFlag` for whether the
 * form contains the step at all: 1 or 0.
 */
const STORAGE_KEYS = {
  // Every form asks for symptoms, so there is no flag.
  symptoms: { selectedIds: 'symptom', askedFlag: undefined },
  diseases: { selectedIds: 'medicalListData', askedFlag: 'medicalState' },
  badHabits: { selectedIds: 'badHabit', askedFlag: 'badHabitState' },
  goodHabits: { selectedIds: 'goodHabit', askedFlag: 'goodHabitState' },
} as const

export type StepName = keyof typeof STORAGE_KEYS
const STEP_NAMES = Object.keys(STORAGE_KEYS) as StepName[]

export function storeAnswers(step: StepName, ids: number[]) {
  // Unlike `set`, `setDraft` keeps the answers on the phone if the login ends between two steps.
  storage.setDraft(STORAGE_KEYS[step].selectedIds, ids)
}

function storeAskedFlag(step: StepName, flag: 0 | 1) {
  const key = STORAGE_KEYS[step].askedFlag
  if (key) storage.setDraft(key, flag)
}

export const markStepAsked = (step: StepName) => storeAskedFlag(step, 1)

/** Call this if the form doesn't contain the step. Removes the answers that an earlier check has stored for it. */
export function markStepSkipped(step: StepName) {
  storeAskedFlag(step, 0)
  storeAnswers(step, [])
}

/** Call this before the first step, since the stored answers may belong to another person's check. */
export function clearAnswers() {
  for (const step of STEP_NAMES) markStepSkipped(step)
}

/** Returns the answers of all steps in the fields that the server expects. */
export function readAnswers() {
  const getSelectedIds = (step: StepName) => storage.get<number[]>(STORAGE_KEYS[step].selectedIds) ?? []
  const getAskedFlag = (step: Exclude<StepName, 'symptoms'>) => storage.get<number>(STORAGE_KEYS[step].askedFlag) ?? 0
  return {
    itemIds: getSelectedIds('symptoms'),
    habitIds: [...getSelectedIds('goodHabits'), ...getSelectedIds('badHabits')],
    diseaseIds: getSelectedIds('diseases'),
    // Tells the server which of the optional steps the form contains. The order is fixed.
    remark: [getAskedFlag('goodHabits'), getAskedFlag('badHabits'), getAskedFlag('diseases')],
  }
}
