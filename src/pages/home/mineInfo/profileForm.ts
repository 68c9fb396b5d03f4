/** The part of the profile that the user can edit, and the requests that load and save it. */

import { getProfile } from '@/apis/account'
import type { Profile } from '@/apis/records/account'
import { SEXES, type Sex } from '@/components/form/choices'
import { toBirthday, toLocalMidnight } from '@/components/form/person/birthday'

export interface ProfileForm {
  sex?: Sex
  /** Such as `1985-03-07`, or empty. */
  birthday: string
}

/** The server has one endpoint for both requests. */
const REQUEST_TYPE = { LOAD: 1, SAVE: 2 }

export const loadProfile = () => getProfile({ type: REQUEST_TYPE.LOAD })

export function saveProfile({ sex, birthday }: Required<ProfileForm>, signal: AbortSignal) {
  const fields = { sex: SEXES.indexOf(sex), birthday: toLocalMidnight(birthday), type: REQUEST_TYPE.SAVE }
  return getProfile(fields, { signal })
}

export function toProfileForm({ sex, birthday }: Profile = {}): ProfileForm {
  return {
    // This endpoint uses the index in `SEXES` as the code for a sex.
    sex: sex === undefined ? undefined : SEXES[sex],
    birthday: birthday ? toBirthday(birthday) : '',
  }
}

export const isSameForm = (a: ProfileForm, b: ProfileForm) => a.sex === b.sex && a.birthday === b.birthday
