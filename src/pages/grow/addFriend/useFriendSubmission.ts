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

  /**
   * The id of a new friend whom the server has saved, although the response was lost. `lostResponseCheck` has found the
   * friend in the list. Later submissions edit this friend instead of adding another one.
   */
  let foundId: number | undefined

  return useSubmission({
    verb: '保存',
    isIdempotent: editedId !== undefined,
    lockAfterSuccess: true,
    async send(friend: SubmittedFriend, signal) {
      const friendId = foundId ?? editedId ?? 0
      const response = await addOrUpdateMemberFriend({ friendId, ...friend }, { signal })
      return requireData(response?.friendId)
    },
    lostResponseCheck: createNewRowCheck<SubmittedFriend, MemberFriend>({
      getRowsBefore: loadFriendsWithSamePhone,
      fetchRows: loadFriendsWithSamePhone,
      pageSize: PAGE_SIZE,
      matches: hasSameFields,
      onFound({ id }) {
        foundId = id
      },
    }),
    // If the user has changed the form after the response was lost, the whole form is sent again. It then edits the
    // friend who was found.
    getUnsentPart: (friend) => friend,
    onSuccess({ sex }, id = foundId) {
      removeDraft()
      const startsCheck = query.state === PICK_FRIEND
      if (!startsCheck) {
        toast('保存成功', TOAST_MS)
        return runLater(LEAVE_DELAY_MS, () => back())
      }
      toast('添加成功，即将开始检测', TOAST_MS)
      const checkQuery = { from: 'addFriend', friend: id, source: CHECK_SOURCE.FORM_LIST, sex }
      runLater(LEAVE_DELAY_MS, () => replace(ROUTES.sex, checkQuery))
    },
  })
}

/** The values are compared as strings, because the server may send a number as a string. */
function hasSameFields(row: MemberFriend, friend: SubmittedFriend): boolean {
  const fields = Object.keys(friend) as Array<keyof SubmittedFriend>
  return fields.every((field) => String(row[field]) === String(friend[field]))
}
