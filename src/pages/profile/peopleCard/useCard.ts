import { reactive, watch } from 'vue'
import { buessinessSetting, buessinessShow } from '@/apis/account'
import { required } from '@/apis/http'
import type { BusinessCard } from '@/apis/records/account'
import type { Cleaner } from '@/components/form/text'
import { useHandIn, useLeaving, useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'

const NEEDED = [
  ['realname', '姓名不能为空'],
  ['telphone', '电话不能为空'],
  ['profession', '职业不能为空'],
  ['address', '地址不能为空'],
] as const

const formOf = ({ realname = '', telphone, tel, profession = '', address = '', beUse = 0 }: BusinessCard) => ({
  realname,
  telphone: telphone || tel || '',
  profession,
  address,
  beUse: Number(beUse),
})

/** Landlines and numbers from abroad keep their dashes, as in 65-81230000. */
export const cleanCardPhone: Cleaner = (text) => text.replace(/[^\d-]/g, '').replace(/^(00)?86-?(?=1[3-9])/, '')

type CardForm = ReturnType<typeof formOf>

/** The business card, read anew on every show. What is typed and not saved stays as it is. */
export function useCard() {
  const card = useRecord(buessinessShow)
  onReturn(card.reload)

  const form = reactive(formOf({}))
  let saved = JSON.stringify(form)
  watch(card.data, (read) => {
    if (!read || JSON.stringify(form) !== saved) return
    saved = JSON.stringify(Object.assign(form, formOf(read)))
  })

  const send = useHandIn({
    send: (filled: CardForm, signal) => buessinessSetting({ ...filled }, { signal }),
    arrived: async (filled) => JSON.stringify(formOf(required(await buessinessShow()))) === JSON.stringify(filled),
    done(filled) {
      saved = JSON.stringify(filled)
      toast('修改名片成功')
    },
    single: true,
    verb: '保存',
  })
  function save() {
    const missing = NEEDED.find(([field]) => !form[field])
    return missing ? toast(missing[1]) : send({ ...form })
  }
  useLeaving({ loses: () => JSON.stringify(form) !== saved && '修改的内容不会保留' })

  return { card, form, save }
}
