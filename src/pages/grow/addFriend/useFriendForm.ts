import type { MemberFriend } from '@/apis/records/selfCheck'
import type { Sex } from '@/components/form/choices'
import { toBirthday, toLocalMidnight } from '@/components/form/person/birthday'
import { isKnownSex, fromSexCode, toSexCode } from '@/features/selfCheck/person'
import { useDraft, useLeaveGuard } from '@/composables'
import { setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { friendToEdit } from '@/services/handovers/selfCheck'
import { useFriendSubmission } from './useFriendSubmission'

interface FriendForm {
  name: string
  phone: string
  sex?: Sex
  birthday: string
}

const toFriendForm = (friend: Partial<MemberFriend>): FriendForm => ({
  name: friend.friendName ?? '',
  phone: friend.friendTelephone ?? '',
  sex: isKnownSex(friend.sex) ? fromSexCode(friend.sex) : undefined,
  birthday: toBirthday(friend.birthday),
})

/** Adds a friend for health self-checks, or edits the friend whom the user has chosen on the previous page. */
export function useFriendForm() {
  const page = usePage()
  // `friendToEdit` is empty after a restart of the app. Then the form adds a friend.
  const isEditing = page.query.type === 'edit' && friendToEdit.id !== undefined
  if (isEditing) setTitle('编辑', page)

  const friend = isEditing ? friendToEdit : {}
  const initialForm = toFriendForm(friend)
  // A birthday that the server already has can't be changed.
  const isBirthdayLocked = initialForm.birthday !== ''

  // Only new friends are kept as drafts. A friend's phone number is private, so the draft leaves it out.
  const getDraftKey = () => (isEditing ? undefined : 'friend')
  const { content: form, markSaved } = useDraft(getDraftKey, () => ({ ...initialForm }), { unstoredFields: ['phone'] })
  const submitFriend = useFriendSubmission({ editedId: friend.id, removeDraft: () => markSaved(form.value) })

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
      // The friend is being saved, or the page is about to close after that.
      if (submitFriend.isLocked.value) return undefined
      if (isEditing) {
        const isChanged = JSON.stringify(form.value) !== JSON.stringify(initialForm)
        return isChanged ? '修改的内容不会保留' : undefined
      }
      // The draft keeps everything else.
      return form.value.phone ? '电话号码不会保留' : undefined
    },
  })

  return { form, isBirthdayLocked, save }
}
