import { nextTick, reactive, watch } from 'vue'
import { buessinessSetting, buessinessShow } from '@/apis/account'
import type { BusinessCard } from '@/apis/records/account'
import { useAction, useRecord } from '@/habits'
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

  async function typePhone(text: string) {
    form.telphone = text
    if (/^[\d-]*$/.test(text)) return
    await nextTick() // the field follows only a model that it has seen change
    form.telphone = ''
  }

  const save = useAction(async () => {
    const missing = NEEDED.find(([field]) => !form[field])
    if (missing) return toast(missing[1])
    const sent = { ...form }
    await buessinessSetting(sent)
    saved = JSON.stringify(sent)
    toast('修改名片成功')
  })

  return { card, form, typePhone, save }
}
