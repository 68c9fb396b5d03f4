import { requireData } from '@/apis/http'
import { CHECK_SOURCE, type MemberFriend } from '@/apis/records/selfCheck'
import { addOrUpdateMemberFriend, getUserFriendList } from '@/apis/selfCheck'
import { PICK_FRIEND, ROUTES } from '@/features/selfCheck/routes'
import { createNewRowCheck, usePageTimeout, useSubmission } from '@/composables'
import { back, replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

const TOAST_MS = 3000

/** How long after the friend was saved the page closes, or the check starts. */
const LEAVE_DELAY_MS = 2000
const PAGE_SIZE = 20

/** The id that makes the server add a friend instead of editing one. */
const NEW_FRIEND_ID = 0

/** A friend as the form submits it. */
type SubmittedFriend = Required<Omit<MemberFriend, 'id'>>

interface FriendSubmissionOptions {
  /** Missing for a new friend. */
  editedId?: number
  removeDraft(): void
}

/**
 * Saves a friend. After that, the page closes, or the friend's check starts if the user is picking a friend for a
 * check.
 */
export function useFriendSubmission({ editedId, removeDraft }: FriendSubmissionOptions) {
  const { query } = usePage()
  const runLater = usePageTimeout()
  /** The friend's id on the server. Missing until the app knows that the server has saved a new friend. */
  let friendId = editedId

  const loadFriendsWithSamePhone = async ({ friendTelephone }: SubmittedFriend) =>
    toList(await getUserFriendList({ friendKey: friendTelephone, currentPage: 1, pageSize: PAGE_SIZE }))
  /**
   * If the response is lost, the server may have saved the new friend anyway. This check then compares the list of
   * friends from before the submission with the present one, and looks for the friend among the new rows.
   */
  const lostResponseCheck = createNewRowCheck<SubmittedFriend, MemberFriend>({
    getRowsBefore: loadFriendsWithSamePhone,
    fetchRows: loadFriendsWithSamePhone,
    pageSize: PAGE_SIZE,
    matches: hasSameFields,
    onFound({ id }) {
      friendId = id // Later submissions edit this friend instead of adding another one.
    },
  })

  return useSubmission({
    verb: '保存',
    isSafeToResend: editedId !== undefined,
    lockAfterSuccess: true,
    async send(friend: SubmittedFriend, signal) {
      const response = await addOrUpdateMemberFriend({ friendId: friendId ?? NEW_FRIEND_ID, ...friend }, { signal })
      return requireData(response?.friendId)
    },
    lostResponseCheck,
    // If the user has changed the form after the response was lost, all fields are sent again, because the server can't
    // change single ones.
    getUnsentPart: (friend) => friend,
    onSuccess({ sex }, savedId) {
      removeDraft()
      const isPickingFriend = query.state === PICK_FRIEND
      // If the response was lost, there is no `savedId`, but `lostResponseCheck` has found the friend.
      if (isPickingFriend) startCheckLater(savedId ?? friendId, sex)
      else closePageLater()
    },
  })

  function startCheckLater(checkedFriendId: number | undefined, sex: number) {
    toast('添加成功，即将开始检测', TOAST_MS)
    const checkQuery = { from: 'addFriend', friend: checkedFriendId, source: CHECK_SOURCE.FORM_LIST, sex }
    runLater(LEAVE_DELAY_MS, () => replace(ROUTES.sex, checkQuery))
  }

  function closePageLater() {
    toast('保存成功', TOAST_MS)
    runLater(LEAVE_DELAY_MS, () => back())
  }
}

/**
 * Compares a row with the friend. The values are compared as strings, because the server may send a number as a string.
 */
function hasSameFields(row: MemberFriend, friend: SubmittedFriend): boolean {
  const fields = Object.keys(friend) as Array<keyof SubmittedFriend>
  return fields.every((field) => String(row[field]) === String(friend[field]))
}
