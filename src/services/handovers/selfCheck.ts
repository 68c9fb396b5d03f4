/**
 * What the pages of the self-check hand over to each other. "A → B" means that page A sets what page B reads.
 */

import type { CheckCategoryItem, MemberFriend } from '@/apis/records/selfCheck'
import { defineStoredRecord, defineStoredValue } from '@/platform/storedValue'
import { onLoginEnd } from '@/store/session'

/** The friends page → the friend form. Empty for a new friend, and after a restart of the app. */
export let friendToEdit: Partial<MemberFriend> = {}
/** Sets `friendToEdit`. */
export const setChangeFriend = (friend: Partial<MemberFriend>) => {
  friendToEdit = friend
}
onLoginEnd(() => setChangeFriend({}))

interface CheckSteps {
  formId: string
  /** The pages of the form, in their order. */
  paths: string[]
}
/** The introduction of a self-check form → the form's steps. */
export const checkSteps = defineStoredRecord<CheckSteps>({ formId: 'checkRouteFormId', paths: 'checkRoutePaths' })

/** One group of a category, such as the symptoms that are new since the previous check. */
export interface ComparedGroup {
  title: string
  subTitle: string
  count: number
  /** `isKicked` is false for symptoms and missing for everything else. Only earlier versions of the app read it. */
  list: Array<CheckCategoryItem & { isKicked?: boolean }>
}
export interface ComparedCategory {
  mainTitle: string
  showMore: boolean
  mainId: number
  optionList: Array<{ title: string; count: number }>
  allArrayList: ComparedGroup[]
}
/** The result of a self-check → the pages of its categories. */
export const comparedCategories = defineStoredValue<ComparedCategory[]>('localNewList')
