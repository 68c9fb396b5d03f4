/** The personal data that the server stores about volunteers and consultees alike. */

import type { ARCHIVE_SEX } from '../../src/apis/records/archives'
import type { CodeOf } from '../../src/utils/codes'
import { sendAsMilliseconds } from '../core/time'
import { regions } from '../database/regions/regions'

export interface Person {
  name: string
  sex: CodeOf<typeof ARCHIVE_SEX>
  /** Midnight in UTC. Missing in drafts, if the user hasn't entered it yet. */
  birthDate?: number
  /**
   * The codes of province, city and county, as the app has sent them: as numbers or texts. The last ones are missing or
   * `null` in a region without cities or counties.
   */
  regionCodes: Array<number | string | null>
  detailedAddress: string
}

export interface PersonWithPhone extends Person {
  phone: string
}

/** Returns the names of province, city and county, as far as the person has selected them. */
export function getRegionNames({ regionCodes }: Person): string[] {
  const [provinceCode, cityCode, countyCode] = regionCodes
  const selectedRegions = [
    regions.provinceList.find(({ code }) => code === String(provinceCode)),
    regions.cityList.find(({ code }) => code === String(cityCode)),
    regions.countyList.find(({ code }) => code === String(countyCode)),
  ]
  return selectedRegions.filter((region) => region !== undefined).map(({ name }) => name)
}

/** Converts a person to the fields that the app expects. */
export const toPersonRecord = (person: Person) => ({
  name: person.name,
  sex: person.sex,
  birthDate: sendAsMilliseconds(person.birthDate),
  code: person.regionCodes,
  codeName: getRegionNames(person),
  detailedAddress: person.detailedAddress,
})
