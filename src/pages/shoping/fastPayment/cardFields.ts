import { cleanPhone, digitsOnly } from '@/components/form/text'
import { EMOJI } from '@/utils/emoji'
import { validateIdCard } from '@/utils/identity'

/** What the bank wants to know of a card, in this order. */
export interface CardField {
  key: 'userName' | 'idCard' | 'cardNumber' | 'telephone'
  title: string
  length: number
  hint: string
  /** What is wrong with it, once the member has left it. */
  tip: string
  numeric?: boolean
  clean(text: string): string
  fits?(text: string): boolean
}

const SIGNS = /[!-/:-@[-`{-~·！￥…（）—《》？：“”【】、；‘’，。\s]/g

export const cardFields: CardField[] = [
  {
    key: 'userName',
    title: '姓   名',
    length: 20,
    hint: '请输入姓名',
    tip: '请输入姓名',
    clean: (text) => text.replace(SIGNS, '').replace(EMOJI, ''),
  },
  {
    key: 'idCard',
    title: '身份证号',
    length: 18,
    hint: '请输入身份证号',
    tip: '身份证号码格式不正确',
    clean: (text) => text.replace(/[^\w/]/g, ''),
    fits: validateIdCard,
  },
  {
    key: 'cardNumber',
    title: '银行卡号',
    length: 30,
    hint: '请输入银行卡号',
    tip: '请输入银行卡号',
    numeric: true,
    clean: (text) => digitsOnly(text).replace(/\d{4}(?=\d)/g, '$& '),
  },
  {
    key: 'telephone',
    title: '预留手机号',
    length: 11,
    hint: '请输入银行预留手机号',
    tip: '请输入银行预留手机号',
    numeric: true,
    clean: cleanPhone,
  },
]

export const fits = ({ fits }: CardField, text: string) => text !== '' && (fits?.(text) ?? true)
