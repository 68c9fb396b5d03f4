/** Values that one page of the self-check leaves for the next. */

import type { MemberFriend } from '@/apis/records/selfCheck'
import type { CheckCategoryItem } from '@/apis/records/selfCheckResults'
import { defineStoredRecord, defineStoredValue } from '@/platform/storedValue'
import { onSessionEnd } from '@/store/session'

/**
 * The friend whose data the user wants to edit. The page with the user's friends sets it for the form. Empty for a new
 * friend, and after a restart of the app.
 */
export let friendToEdit: Partial<MemberFriend> = {}
function setFriendToEdit(friend: Partial<MemberFriend>) {
  friendToEdit = friend
}
export { setFriendToEdit as setChangeFriend } // the platform's name for this function
// The stored values below need no such line, because the end of a login removes them from the phone.
onSessionEnd(() => setFriendToEdit({}))

interface CheckSteps {
  formId: string
  /** The pages of the form, in their order. */
  paths: string[]
}

/** The steps of the form that the user fills in. The introduction stores them for the pages of these steps. */
export const checkSteps = defineStoredRecord<CheckSteps>({ formId: 'checkRouteFormId', paths: 'checkRoutePaths' })

/** One group of a category, such as the symptoms that are new since the previous check. */
export interface ComparedGroup {
  title: string
  subTitle: string
  count: number
  list: Array<CheckCategoryItem & { isKicked?: boolean }>
}
export interface ComparedCategory {
  /** Id of the category. */
  mainId: number
  allArrayList: ComparedGroup[]

  // The other fields, and `isKicked` above, belong to the format of the stored record. This version never reads them.
  mainTitle: string
  showMore: boolean
  optionList: Array<{ title: string; count: number }>
}

/**
 * How the user's answers differ from the previous check. The result page stores this for the pages of its categories.
 */
export const comparedCategories = defineStoredValue<ComparedCategory[]>('localNewList')
