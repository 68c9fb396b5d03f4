import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { FORM_ID, ITEM } from './seedData'

/** The fields of a valid check that a user submits to the mock server. */
export const CHECK_FIELDS = {
  id: FORM_ID.MAIN,
  sex: SELF_CHECK_SEX.FEMALE,
  name: '安然',
  birthday: Date.UTC(1991, 5, 1),
  height: 160,
  weight: 64,
  itemIds: [ITEM.INSOMNIA],
}
