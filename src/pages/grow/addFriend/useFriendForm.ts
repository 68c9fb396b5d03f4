import { addOrUpdateMemberFriend, getUserFriendList } from '@/apis/growth'
import { required } from '@/apis/http'
import type { MemberFriend } from '@/apis/records/selfCheck'
import type { Sex } from '@/components/form/choices'
import { birthdayOf, localMidnight } from '@/components/form/person/birthday'
import { isKnownSex, sexCode, sexWord } from '@/features/selfCheck/person'
import { HELPING, ROUTES, SOURCE } from '@/features/selfCheck/routes'
import { newAmong, useDraft, useHandIn, useLater, useLeaving } from '@/habits'
import { back, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { handover } from '@/store/handover'
import { listOf } from '@/utils/lists'

const TOAST_MS = 3000
const LEAVE_MS = 2000
const PAGE_SIZE = 20

type SavedFriend = Required<Omit<MemberFriend, 'id'>>

const isSame = (one: MemberFriend, saved: SavedFriend) =>
  (Object.keys(saved) as Array<keyof SavedFriend>).every((field) => String(one[field]) === String(saved[field]))

interface FriendForm {
  name: string
  phone: string
  sex?: Sex
  birthday: string
}

/** Adds a friend, or edits the one whom the friends page has handed over. */
export function useFriendForm() {
  const page = usePage()
  const later = useLater()
  // After a restart nobody has been handed over, and saving would add a friend.
  const editing = page.query.type === 'edit' && handover.friend.id !== undefined
  const friend = editing ? handover.friend : {}
  if (editing) setTitle('编辑', page)

  const asHandedOver = (): FriendForm => ({
    name: friend.friendName ?? '',
    phone: friend.friendTelephone ?? '',
    sex: isKnownSex(friend.sex) ? sexWord(friend.sex) : undefined,
    birthday: birthdayOf(friend.birthday),
  })
  const { value: form, taken } = useDraft(() => (editing ? undefined : 'friend'), asHandedOver, { omits: ['phone'] })
  const birthdayLocked = asHandedOver().birthday !== ''

  const friendsWith = async ({ friendTelephone }: SavedFriend) =>
    listOf(await getUserFriendList({ friendKey: friendTelephone, currentPage: 1, pageSize: PAGE_SIZE }))
  /** Found in the member's list after a lost answer: what is corrected now changes this friend, and adds no second one. */
  let added: number | undefined
  const send = useHandIn({
    verb: '保存',
    single: editing,
    untilGone: true,
    async send(saved: SavedFriend, signal) {
      const answer = await addOrUpdateMemberFriend({ friendId: added ?? friend.id ?? 0, ...saved }, { signal })
      return required(answer?.friendId)
    },
    ...newAmong<SavedFriend, MemberFriend>({
      shown: friendsWith,
      fetch: friendsWith,
      size: PAGE_SIZE,
      is: isSame,
      found({ id }) {
        added = id
      },
    }),
    remains: (saved) => saved,
    done({ sex }, id = added) {
      taken('saved', form.value)
      if (page.query.state !== HELPING) {
        toast('保存成功', TOAST_MS)
        return later(LEAVE_MS, () => back())
      }
      toast('添加成功，即将开始检测', TOAST_MS)
      later(LEAVE_MS, () => replace(ROUTES.sex, { from: 'addFriend', friend: id, source: SOURCE.FORM_LIST, sex }))
    },
  })

  async function save() {
    const { name, phone, sex, birthday } = form.value
    if (!name) toast('姓名不能为空')
    else if (!phone) toast('请输入手机号')
    else if (!sex) toast('请选择性别')
    else if (!birthday) toast('请选择出生日期')
    else {
      await send({ friendName: name, friendTelephone: phone, sex: sexCode(sex), birthday: localMidnight(birthday) })
    }
  }

  const isChanged = () => JSON.stringify(form.value) !== JSON.stringify(asHandedOver())
  useLeaving({
    loses() {
      if (send.running.value) return undefined
      if (editing) return isChanged() && '修改的内容不会保留'
      return form.value.phone && '电话号码不会保留'
    },
  })

  return { form, birthdayLocked, save }
}
