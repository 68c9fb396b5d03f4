import { requireData } from '@/apis/http'
import { CHECK_SOURCE, type MemberFriend } from '@/apis/records/selfCheck'
import { addOrUpdateMemberFriend, getUserFriendList } from '@/apis/selfCheck'
import { PICK_FRIEND, ROUTES } from '@/features/selfCheck/routes'
import { createNewRowCheck, usePageTimeout, useSubmission } from '@/composables'
import { back, replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

const TOAST_MS = 3000
/** The page closes this long after the friend was saved. */
const LEAVE_DELAY_MS = 2000
const PAGE_SIZE = 20
/** With this id, the server adds a friend instead of editing one. */
const NEW_FRIEND_ID = 0

/** A friend as the form submits it. */
type SubmittedFriend = Required<Omit<MemberFriend, 'id'>>

interface FriendSubmissionOptions {
  /** Missing for a new friend. */
  editedId?: number
  removeDraft(): unknown
}

/**
 * Saves a friend. After that, the page closes, or the friend's check starts if the user is picking a friend for a
 * check.
 */
export function useFriendSubmission({ editedId, removeDraft }: FriendSubmissionOptions) {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const loadFriendsWithSamePhone = async ({ friendTelephone }: SubmittedFriend) =>
    toList(await getUserFriendList({ friendKey: friendTelephone, currentPage: 1, pageSize: PAGE_SIZE }))

  // If the response to a new friend is lost, the server may have saved the friend anyway. `lostResponseCheck` then
  // looks for the friend in the list. Later submissions edit this friend instead of adding another one.
  let recoveredFriendId: number | undefined
  const lostResponseCheck = createNewRowCheck<SubmittedFriend, MemberFriend>({
    getRowsBefore: loadFriendsWithSamePhone,
    fetchRows: loadFriendsWithSamePhone,
    pageSize: PAGE_SIZE,
    matches: hasSameFields,
    onFound({ id }) {
      recoveredFriendId = id
    },
  })

  return useSubmission({
    verb: '保存',
    isIdempotent: editedId !== undefined,
    lockAfterSuccess: true,
    async send(friend: SubmittedFriend, signal) {
      const friendId = recoveredFriendId ?? editedId ?? NEW_FRIEND_ID
      const response = await addOrUpdateMemberFriend({ friendId, ...friend }, { signal })
      return requireData(response?.friendId)
    },
    lostResponseCheck,
    // If the user has changed the form after the response was lost, the whole form is sent again.
    getUnsentPart: (friend) => friend,
    onSuccess({ sex }, savedId) {
      removeDraft()
      const isPickingFriend = query.state === PICK_FRIEND
      if (isPickingFriend) {
        toast('添加成功，即将开始检测', TOAST_MS)
        // There is no `savedId` if the response was lost.
        const friend = savedId ?? recoveredFriendId
        const checkQuery = { from: 'addFriend', friend, source: CHECK_SOURCE.FORM_LIST, sex }
        runLater(LEAVE_DELAY_MS, () => replace(ROUTES.sex, checkQuery))
      } else {
        toast('保存成功', TOAST_MS)
        runLater(LEAVE_DELAY_MS, () => back())
      }
    },
  })
}

/** The values are compared as strings, because the server may send a number as a string. */
function hasSameFields(row: MemberFriend, friend: SubmittedFriend): boolean {
  const fields = Object.keys(friend) as Array<keyof SubmittedFriend>
  return fields.every((field) => String(row[field]) === String(friend[field]))
}
