import { cleanPhone, digitsOnly } from '@/components/form/text'
import { validateIdCard } from '@/utils/identity'
import { faultOfName, LONGEST_NAME } from '@/utils/legalName'

/** What the bank wants to know of a card, in this order. */
export interface CardField {
  key: 'userName' | 'idCard' | 'cardNumber' | 'telephone'
  title: string
  length: number
  hint: string
  /** Stands under an empty field, once the member has left it. */
  tip: string
  numeric?: boolean
  clean(text: string): string
  faultOf?(text: string): string | undefined
}

const BAD_IDENTITY = '身份证号码格式不正确'

export const cardFields: CardField[] = [
  {
    key: 'userName',
    title: '姓   名',
    length: LONGEST_NAME,
    hint: '请输入姓名',
    tip: '请输入姓名',
    clean: (text) => text,
    faultOf: faultOfName,
  },
  {
    key: 'idCard',
    title: '身份证号',
    length: 18,
    hint: '请输入身份证号',
    tip: BAD_IDENTITY,
    clean: (text) => text.replace(/[^\w/]/g, ''),
    faultOf: (text) => (validateIdCard(text) ? undefined : BAD_IDENTITY),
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

/** What is wrong with a field; empty where nothing is. */
export const faultIn = ({ tip, faultOf }: CardField, text: string) => (text.trim() ? (faultOf?.(text) ?? '') : tip)
