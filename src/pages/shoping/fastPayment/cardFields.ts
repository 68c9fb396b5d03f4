import { cleanPhone, keepDigits } from '@/components/form/text'
import { validateIdCard } from '@/utils/identity'
import { getNameError, MAX_NAME_LENGTH } from '@/utils/legalName'

/** A field of the form for a new bank card. */
export interface CardField {
  key: 'userName' | 'idCard' | 'cardNumber' | 'telephone'
  title: string
  maxLength: number
  placeholder: string
  /** The error if the field is empty. */
  emptyError: string
  isNumeric?: boolean
  /** Removes characters that the field can't contain, while the user types. */
  clean(text: string): string
  /** Returns an error if the text is invalid. */
  getError?(text: string): string | undefined
}

const INVALID_IDENTITY = '身份证号码格式不正确'

export const cardFields: CardField[] = [
  {
    key: 'userName',
    title: '姓   名',
    maxLength: MAX_NAME_LENGTH,
    placeholder: '请输入姓名',
    emptyError: '请输入姓名',
    clean: (text) => text,
    getError: getNameError,
  },
  {
    key: 'idCard',
    title: '身份证号',
    maxLength: 18,
    placeholder: '请输入身份证号',
    emptyError: INVALID_IDENTITY,
    clean: (text) => text.replace(/[^\w/]/g, ''),
    getError: (text) => (validateIdCard(text) ? undefined : INVALID_IDENTITY),
  },
  {
    key: 'cardNumber',
    title: '银行卡号',
    maxLength: 30,
    placeholder: '请输入银行卡号',
    emptyError: '请输入银行卡号',
    isNumeric: true,
    clean: (text) => keepDigits(text).replace(/\d{4}(?=\d)/g, '$& '), // a space after every four digits
  },
  {
    key: 'telephone',
    title: '预留手机号',
    maxLength: 11,
    placeholder: '请输入银行预留手机号',
    emptyError: '请输入银行预留手机号',
    isNumeric: true,
    clean: cleanPhone,
  },
]

/** Returns the error of a field. Empty if the text is valid. */
export const getFieldError = ({ emptyError, getError }: CardField, text: string): string =>
  text.trim() ? (getError?.(text) ?? '') : emptyError
