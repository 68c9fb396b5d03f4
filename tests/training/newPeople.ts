import { addCheckCharacter } from '../../server/database/training/identities.ts'

/** The names and identity numbers of two people whom the mock server doesn't know yet. */
export const NEW_BUYER = { name: '苏小满', idCard: addCheckCharacter('11010119900307102') }
export const NEW_COMPANION = { name: '顾远山', idCard: addCheckCharacter('11010119880521203') }
