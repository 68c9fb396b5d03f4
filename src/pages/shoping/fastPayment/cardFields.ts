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
  /** If true, the field opens the keyboard for numbers on a phone. */
  hasNumericKeyboard?: boolean
  /**
   * Runs while the user types. Removes characters that the field can't contain. The card number also gets spaces, which
   * aren't sent to the server.
   */
  formatInput(text: string): string
  /** Returns an error if the text, which isn't empty, is invalid. Without this function, only the server checks it. */
  validate?(text: string): string | undefined
}

const INVALID_ID_CARD = '身份证号码格式不正确'

/** Removed while the user types. Some of the other characters are invalid, too, which `validateIdCard` reports. */
const REMOVED_ID_CARD_CHARACTERS = /[^\w/]/g

/** Four digits that are followed by another one. */
const COMPLETE_DIGIT_GROUP = /\d{4}(?=\d)/g

export const CARD_FIELDS: CardField[] = [
  {
    key: 'userName',
    title: '姓 名', // The space makes the title almost as wide as the others.
    maxLength: MAX_NAME_LENGTH,
    placeholder: '请输入姓名',
    emptyError: '请输入姓名',
    formatInput: (text) => text,
    validate: getNameError,
  },
  {
    key: 'idCard',
    title: '身份证号',
    maxLength: 18,
    placeholder: '请输入身份证号',
    emptyError: INVALID_ID_CARD,
    formatInput: (text) => text.replace(REMOVED_ID_CARD_CHARACTERS, ''),
    validate: (text) => (validateIdCard(text) ? undefined : INVALID_ID_CARD),
  },
  {
    key: 'cardNumber',
    title: '银行卡号',
    maxLength: 30, // including the spaces
    placeholder: '请输入银行卡号',
    emptyError: '请输入银行卡号',
    hasNumericKeyboard: true,
    formatInput: (text) => keepDigits(text).replace(COMPLETE_DIGIT_GROUP, '$& '),
  },
  {
    key: 'telephone',
    title: '预留手机号',
    maxLength: 11,
    placeholder: '请输入银行预留手机号',
    emptyError: '请输入银行预留手机号',
    hasNumericKeyboard: true,
    formatInput: cleanPhone,
  },
]

/** Returns the error of a field. Empty if the text is valid. */
export function getFieldError({ emptyError, validate }: CardField, text: string): string {
  if (!text.trim()) return emptyError
  return validate?.(text) ?? ''
}
