import { reactive } from 'vue'
import { addOrUpdateMemberFriend } from '@/apis/growth'
import { required } from '@/apis/http'
import type { Sex } from '@/components/form/choices'
import { localMidnight } from '@/components/form/person/birthday'
import { isKnownSex, sexCode, sexWord } from '@/features/selfCheck/person'
import { HELPING, ROUTES, SOURCE } from '@/features/selfCheck/routes'
import { useAction, useLater } from '@/habits'
import { back, replace, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { handover } from '@/store/handover'
import { getDateToDay } from '@/utils/dates'

const TOAST_MS = 3000
const LEAVE_MS = 2000

/** Adds a friend, or edits the one whom the friends page has handed over. */
export function useFriendForm() {
  const page = usePage()
  const later = useLater()
  // After a restart nobody has been handed over, and saving would add a friend.
  const editing = page.query.type === 'edit' && handover.friend.id !== undefined
  const friend = editing ? handover.friend : {}
  if (editing) setTitle('编辑', page)

  const form = reactive({
    name: friend.friendName ?? '',
    phone: friend.friendTelephone ?? '',
    sex: isKnownSex(friend.sex) ? sexWord(friend.sex) : undefined,
    birthday: getDateToDay(friend.birthday),
  })
  const birthdayLocked = form.birthday !== ''

  const send = useAction(
    async (word: Sex) => {
      const sex = sexCode(word)
      const saved = await addOrUpdateMemberFriend({
        friendId: friend.id ?? 0,
        friendName: form.name,
        friendTelephone: form.phone,
        sex,
        birthday: localMidnight(form.birthday),
      })
      if (page.query.state !== HELPING) {
        toast('保存成功', TOAST_MS)
        return later(LEAVE_MS, () => back())
      }
      // Without the friend's id, the check would go out as the member's own.
      const query = { from: 'addFriend', friend: required(saved?.friendId), source: SOURCE.FORM_LIST, sex }
      toast('添加成功，即将开始检测', TOAST_MS)
      later(LEAVE_MS, () => replace(ROUTES.sex, query))
    },
    { untilGone: true },
  )

  function save() {
    if (!form.name) toast('姓名不能为空')
    else if (!form.phone) toast('请输入手机号')
    else if (!form.sex) toast('请选择性别')
    else if (!form.birthday) toast('请选择出生日期')
    else void send(form.sex)
  }

  return { form, birthdayLocked, save }
}
