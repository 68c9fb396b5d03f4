import { computed, reactive, ref } from 'vue'
import { normalizeName } from '@/utils/legalName'
import { CARD_FIELDS, getFieldError, type CardField } from './cardFields'

export type CardDetails = Record<CardField['key'], string>

/** What the user enters about a new debit card. */
export function useCardForm() {
  const values = reactive(createEmptyDetails())
  const errors = reactive(createEmptyDetails())
  const hasAcceptedTerms = ref(false)

  function validateField(field: CardField) {
    errors[field.key] = getFieldError(field, values[field.key])
  }

  /** Shows the errors next to the fields, and returns the first one. Returns `undefined` if all fields are valid. */
  function validateAllFields(): string | undefined {
    CARD_FIELDS.forEach(validateField)
    return CARD_FIELDS.map(({ key }) => errors[key]).find(Boolean)
  }

  return {
    values,
    errors,
    hasAcceptedTerms,
    isComplete: computed(() => hasAcceptedTerms.value && CARD_FIELDS.every(({ key }) => values[key])),
    isEmpty: () => !Object.values(values).some(Boolean),
    validateField,
    validateAllFields,
    /** Returns the values as the bank expects them. */
    getCard: (): CardDetails => ({
      ...values,
      userName: normalizeName(values.userName),
      cardNumber: values.cardNumber.replaceAll(' ', ''),
    }),
  }
}

const createEmptyDetails = () => Object.fromEntries(CARD_FIELDS.map(({ key }) => [key, ''])) as CardDetails
