import { reactive, watch } from 'vue'
import { buessinessSetting, buessinessShow } from '@/apis/account'
import { requireData } from '@/apis/http'
import type { BusinessCard } from '@/apis/records/account'
import type { Cleaner } from '@/components/form/text'
import { useLeaveGuard, useRequest, useSubmission } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'

/** The part of the card that the user can edit on this page. */
type CardForm = ReturnType<typeof toCardForm>

const REQUIRED_FIELDS = [
  { name: 'realname', emptyError: '姓名不能为空' },
  { name: 'telphone', emptyError: '电话不能为空' },
  { name: 'profession', emptyError: '职业不能为空' },
  { name: 'address', emptyError: '地址不能为空' },
] as const

const MAINLAND_COUNTRY_CODE = /^(00)?86-?(?=1[3-9])/
/**
 * Keeps digits and dashes. Removes the country code from a mainland mobile number: `+86 138-0000-1000` becomes
 * `138-0000-1000`. Other numbers keep theirs, such as `65-81230000`.
 */
export const cleanCardPhone: Cleaner = (text) => text.replace(/[^\d-]/g, '').replace(MAINLAND_COUNTRY_CODE, '')

/** The user's business card, with a form in which they edit it. */
export function useBusinessCard() {
  const card = useRequest(buessinessShow)
  onReturn(card.reload)

  const form = reactive(toCardForm({}))
  /** The form without the user's unsaved changes, as JSON. */
  let savedForm = JSON.stringify(form)
  const hasChanges = () => JSON.stringify(form) !== savedForm

  watch(card.data, (newCard) => {
    if (!newCard || hasChanges()) return
    Object.assign(form, toCardForm(newCard))
    savedForm = JSON.stringify(form)
  })

  const saveCard = useSubmission({
    send: (fields: CardForm, signal) => buessinessSetting({ ...fields }, { signal }),
    lostResponseCheck: {
      async wasReceived(fields) {
        const storedCard = requireData(await buessinessShow())
        return JSON.stringify(toCardForm(storedCard)) === JSON.stringify(fields)
      },
    },
    onSuccess(fields) {
      savedForm = JSON.stringify(fields)
      toast('修改名片成功')
    },
    isIdempotent: true,
    verb: '保存',
  })

  async function save() {
    const emptyField = REQUIRED_FIELDS.find(({ name }) => !form[name])
    if (emptyField) toast(emptyField.emptyError)
    else await saveCard({ ...form })
  }

  useLeaveGuard({ getLossWarning: () => hasChanges() && '修改的内容不会保留' })

  return { card, form, save }
}

const toCardForm = ({ realname = '', telphone, tel, profession = '', address = '', beUse = 0 }: BusinessCard) => ({
  realname,
  telphone: telphone || tel || '',
  profession,
  address,
  beUse: Number(beUse),
})
