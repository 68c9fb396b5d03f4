import { reactive, watch } from 'vue'
import { saveBusinessCard, loadBusinessCard } from '@/apis/account'
import { requireData } from '@/apis/http'
import type { BusinessCard } from '@/apis/records/account'
import type { Cleaner } from '@/components/form/text'
import { useLeaveGuard, useRequest, useSubmission } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'

/** The part of the card that the user can edit on this page, with the server's names. */
interface CardForm {
  realname: string
  telphone: string
  profession: string
  address: string
  /** 1 if the user's fans can see the card, and otherwise 0. */
  beUse: number
}

const REQUIRED_FIELDS = [
  { name: 'realname', emptyError: '姓名不能为空' },
  { name: 'telphone', emptyError: '电话不能为空' },
  { name: 'profession', emptyError: '职业不能为空' },
  { name: 'address', emptyError: '地址不能为空' },
] as const

/**
 * The country code of a mainland number. Only matches in front of a complete mobile number, because some landline
 * numbers begin with 8613 as well.
 */
const MAINLAND_COUNTRY_CODE = /^(00)?86-?(?=1[3-9](-?\d){9}$)/

/**
 * Keeps digits and dashes. Removes the country code from a mainland mobile number: `+86 138-0000-1000` becomes
 * `138-0000-1000`. Other numbers keep theirs, such as `65-81230000`.
 */
export const cleanCardPhone: Cleaner = (text) => text.replace(/[^\d-]/g, '').replace(MAINLAND_COUNTRY_CODE, '')

/** The user's business card, with a form in which they edit it. */
export function useBusinessCard() {
  const cardRequest = useRequest(loadBusinessCard)
  onReturn(cardRequest.reload)

  const form = reactive(toCardForm({}))
  /** The form as it was when it was last filled in from the server's card, or saved. */
  let savedForm = toCardForm({})
  const hasChanges = () => !isSameForm(form, savedForm)

  watch(cardRequest.data, (newCard) => {
    if (!newCard || hasChanges()) return // Unsaved changes stay.
    savedForm = toCardForm(newCard)
    Object.assign(form, savedForm)
  })

  const saveCard = useSubmission({
    send: (fields: CardForm, signal) => saveBusinessCard({ ...fields }, { signal }),
    lostResponseCheck: {
      async wasReceived(fields) {
        const storedCard = requireData(await loadBusinessCard())
        return isSameForm(toCardForm(storedCard), fields)
      },
    },
    onSuccess(fields) {
      savedForm = fields
      toast('修改名片成功')
    },
    isSafeToResend: true,
    verb: '保存',
  })

  async function save() {
    const emptyField = REQUIRED_FIELDS.find(({ name }) => !form[name])
    if (emptyField) toast(emptyField.emptyError)
    else await saveCard({ ...form })
  }

  useLeaveGuard({ getLossWarning: () => hasChanges() && '修改的内容不会保留' })

  return { cardRequest, form, save }
}

function toCardForm(card: BusinessCard): CardForm {
  const { realname = '', profession = '', address = '', beUse = 0 } = card
  // Until the user enters a phone number for the card, the form suggests that of their account, `tel`.
  const telphone = card.telphone || card.tel || ''
  return { realname, telphone, profession, address, beUse: Number(beUse) }
}

/** Compares two forms. Both come from `toCardForm`, so their fields have the same order. */
const isSameForm = (a: CardForm, b: CardForm) => JSON.stringify(a) === JSON.stringify(b)
