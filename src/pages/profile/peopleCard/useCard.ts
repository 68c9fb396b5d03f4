/*
 * Loads the user's business card into a reactive form, tracks unsaved edits and sends the form
 * back. Each loaded card passes through `toCardForm`, and a JSON snapshot of the result is what
 * later edits are compared with. A successful save replaces that snapshot, which also decides
 * whether leaving brings up a warning.
 */
import { reactive, watch } from 'vue'
import { buessinessSetting, buessinessShow } from '@/apis/account'
import { requireData } from '@/apis/http'
import type { BusinessCard } from '@/apis/records/account'
import type { Cleaner } from '@/components/form/text'
import { useSubmission, useLeaveGuard, useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'

type CardForm = ReturnType<typeof toCardForm>

const REQUIRED_FIELDS = [
  { name: 'realname', emptyError: '姓名不能为空' },
  { name: 'telphone', emptyError: '电话不能为空' },
  { name: 'profession', emptyError: '职业不能为空' },
  { name: 'address', emptyError: '地址不能为空' },
] as const

/** Removes the country code from mainland mobile numbers. Other numbers keep their dashes, such as 65-81230000. */
export const cleanCardPhone: Cleaner = (text) => text.replace(/[^\d-]/g, '').replace(/^(00)?86-?(?=1[3-9])/, '')

/** The user's business card, which they can edit. */
export function useCard() {
  const card = useRequest(buessinessShow)
  onReturn(card.reload)

  const form = reactive(toCardForm({}))
  /** The form as the server has it. */
  let savedForm = JSON.stringify(form)
  // Compares text, so key order counts: `form` and its copies keep the order set by `toCardForm`.
  const hasChanges = () => JSON.stringify(form) !== savedForm

  watch(card.data, (newCard) => {
    // A reload must not overwrite unsaved edits.
    if (!newCard || hasChanges()) return
    Object.assign(form, toCardForm(newCard))
    savedForm = JSON.stringify(form)
  })

  const saveCard = useSubmission({
    send: (fields: CardForm, signal) => buessinessSetting({ ...fields }, { signal }),
    receiptCheck: {
      async wasReceived(fields) {
        const storedCard = requireData(await buessinessShow())
        // `toCardForm` turns a stored `beUse` of '1' into 1, which then matches the sent number.
        return JSON.stringify(toCardForm(storedCard)) === JSON.stringify(fields)
      },
    },
    onSuccess(fields) {
      // Uses the sent fields, not `form`, so edits made during the request still count as unsaved.
      savedForm = JSON.stringify(fields)
      toast('修改名片成功')
    },
    isUnique: true,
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

/**
 * `||` also skips an empty `telphone`: '' with a `tel` of '123' gives '123'. The defaults replace
 * only undefined, not null.
 */
const toCardForm = ({ realname = '', telphone, tel, profession = '', address = '', beUse = 0 }: BusinessCard) => ({
  realname,
  telphone: telphone || tel || '',
  profession,
  address,
  beUse: Number(beUse),
})
