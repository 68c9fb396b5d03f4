import { addOrUpdateMemberFriend, getUserFriendList } from '@/apis/growth'
import { requireData } from '@/apis/http'
import type { MemberFriend } from '@/apis/records/selfCheck'
import type { Sex } from '@/components/form/choices'
import { toBirthday, toLocalMidnight } from '@/components/form/person/birthday'
import { isKnownSex, fromSexCode, toSexCode } from '@/features/selfCheck/person'
import { PICK_FRIEND, ROUTES, SOURCE } from '@/features/selfCheck/routes'
import { detectNewRow, useDraft, useSubmission, usePageTimeout, useLeaveGuard } from '@/composables'
import { back, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { friendToEdit } from '@/services/handovers'
import { toList } from '@/utils/lists'

const TOAST_MS = 3000
/** The page closes this long after the friend was saved. */
const LEAVE_DELAY_MS = 2000
const PAGE_SIZE = 20

interface FriendForm {
  name: string
  phone: string
  sex?: Sex
  birthday: string
}

/** A friend as the form submits it. */
type SubmittedFriend = Required<Omit<MemberFriend, 'id'>>

/** Adds a friend, or edits the one whom the user has chosen on the previous page. */
export function useFriendForm() {
  const page = usePage()
  const runLater = usePageTimeout()
  // After a restart of the app, `friendToEdit` is empty. Then the form adds a friend.
  const isEditing = page.query.type === 'edit' && friendToEdit.id !== undefined
  const friend = isEditing ? friendToEdit : {}
  if (isEditing) setTitle('编辑', page)

  const createInitialForm = (): FriendForm => ({
    name: friend.friendName ?? '',
    phone: friend.friendTelephone ?? '',
    sex: isKnownSex(friend.sex) ? fromSexCode(friend.sex) : undefined,
    birthday: toBirthday(friend.birthday),
  })
  const { value: form, markSaved } = useDraft(() => (isEditing ? undefined : 'friend'), createInitialForm, {
    unstoredFields: ['phone'],
  })
  const isBirthdayLocked = createInitialForm().birthday !== ''

  const loadFriendsWithSamePhone = async ({ friendTelephone }: SubmittedFriend) =>
    toList(await getUserFriendList({ friendKey: friendTelephone, currentPage: 1, pageSize: PAGE_SIZE }))

  /** The id of a friend whose response was lost, and who was found in the list. Later submissions edit this friend. */
  let addedId: number | undefined
  const submitFriend = useSubmission({
    verb: '保存',
    isUnique: isEditing,
    lockAfterSuccess: true,
    async send(submitted: SubmittedFriend, signal) {
      const friendId = addedId ?? friend.id ?? 0
      const response = await addOrUpdateMemberFriend({ friendId, ...submitted }, { signal })
      return requireData(response?.friendId)
    },
    receiptCheck: detectNewRow<SubmittedFriend, MemberFriend>({
      getRowsBefore: loadFriendsWithSamePhone,
      fetchRows: loadFriendsWithSamePhone,
      pageSize: PAGE_SIZE,
      matches: hasSameFields,
      onFound({ id }) {
        addedId = id
      },
    }),
    getUnsentPart: (submitted) => submitted,
    onSuccess({ sex }, id = addedId) {
      markSaved(form.value)
      const startsCheck = page.query.state === PICK_FRIEND
      if (!startsCheck) {
        toast('保存成功', TOAST_MS)
        return runLater(LEAVE_DELAY_MS, () => back())
      }
      toast('添加成功，即将开始检测', TOAST_MS)
      const query = { from: 'addFriend', friend: id, source: SOURCE.FORM_LIST, sex }
      runLater(LEAVE_DELAY_MS, () => replace(ROUTES.sex, query))
    },
  })

  async function save() {
    const { name, phone, sex, birthday } = form.value
    if (!name) return toast('姓名不能为空')
    if (!phone) return toast('请输入手机号')
    if (!sex) return toast('请选择性别')
    if (!birthday) return toast('请选择出生日期')
    await submitFriend({
      friendName: name,
      friendTelephone: phone,
      sex: toSexCode(sex),
      birthday: toLocalMidnight(birthday),
    })
  }

  useLeaveGuard({
    getLossWarning() {
      if (submitFriend.isRunning.value) return undefined
      if (!isEditing) return form.value.phone && '电话号码不会保留'
      const isChanged = JSON.stringify(form.value) !== JSON.stringify(createInitialForm())
      return isChanged && '修改的内容不会保留'
    },
  })

  return { form, isBirthdayLocked, save }
}

/** The server may send a number as a text, so texts are compared. */
function hasSameFields(friend: MemberFriend, submitted: SubmittedFriend): boolean {
  const fields = Object.keys(submitted) as Array<keyof SubmittedFriend>
  return fields.every((field) => String(friend[field]) === String(submitted[field]))
}
