/*
 * Keeps a partly filled profile form in the phone's storage, with one entry for each student and
 * activity. Reading and writing share the key from `profileDraftKey`, and both remove an entry
 * that holds no text, so blank forms leave nothing behind.
 */
import type { ProfileFields } from '@/apis/records/programme'
import { profileValues, type ProfileValues } from '@/features/programme/profile/form'
import { storage } from '@/platform/storage'
import { readJson } from '@/utils/json'

const PROFILE_DRAFT_VERSION = 1
const PROFILE_DRAFT_MAX_AGE = 30 * 86_400_000

interface StoredDraft {
  version?: unknown
  updatedAt?: unknown
  values?: ProfileFields
}

export const profileDraftKey = (studentId: number, activityId: number) =>
  `zarvic-profile-draft:v${PROFILE_DRAFT_VERSION}:${studentId}:${activityId}`

const hasContent = (values: ProfileValues) => Object.values(values).some((text) => text.trim())

function storedUnder(key: string): StoredDraft | undefined {
  const stored = storage.get<StoredDraft | string>(key)
  return typeof stored === 'string' ? readJson(stored) : stored
}

/** What is too old, from the future, of another version, empty or unreadable is removed instead. */
export function readProfileDraft(key: string, now = Date.now()): ProfileValues | undefined {
  const draft = storedUnder(key)
  // A missing or non-numeric `updatedAt` makes this NaN, which fails both age comparisons below. A
  // timestamp 1 ms ahead of `now` gives -1 and fails too.
  const age = now - Number(draft?.updatedAt)
  const values = profileValues(draft?.values)
  if (draft?.version === PROFILE_DRAFT_VERSION && age >= 0 && age <= PROFILE_DRAFT_MAX_AGE && hasContent(values))
    return values
  storage.remove(key)
  return undefined
}

/** Answers false when the phone has no room for it. */
export function writeProfileDraft(key: string, values: ProfileValues, now = Date.now()): boolean {
  if (hasContent(values)) return storage.setDraft(key, { version: PROFILE_DRAFT_VERSION, updatedAt: now, values })
  // Clearing the whole form also deletes its earlier draft, which would otherwise come back on the
  // next read.
  storage.remove(key)
  return true
}
