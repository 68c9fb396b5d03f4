import { addCheckCharacter } from '../../server/database/training/identities.ts'

/** A woman and a man whom the mock server doesn't know yet. */
export const HER = { name: '苏小满', idCard: addCheckCharacter('11010119900307102') }
export const HIM = { name: '顾远山', idCard: addCheckCharacter('11010119880521203') }

export const at = (page: string) => `/pages/profile/${page}`
