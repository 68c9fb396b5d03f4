/** The regions of China, in the lists that the server sends. `regionTable.ts` contains their names and codes. */

import { REGION_TABLE } from './regionTable'

interface Region {
  name: string
  /** Six digits: two each for the province, the city and the district. */
  code: string
}

export const regions = parseRegions(REGION_TABLE)

/** Returns whether a province has cities in the table. `provinceDigits` are the first two digits of its code. */
export const hasCities = (provinceDigits: string) =>
  regions.cityList.some(({ code }) => code.startsWith(provinceDigits))

/**
 * Converts the table to lists. Each line is a province, such as `44 广东省`, or an indented city with its districts, such
 * as ` 01 广州市 03荔湾区 越秀区`.
 */
function parseRegions(table: string) {
  const provinceList: Region[] = []
  const cityList: Region[] = []
  const districtList: Region[] = []
  let provinceDigits = ''
  for (const line of table.split('\n')) {
    const isProvince = !line.startsWith(' ')
    const [digits, name, ...districts] = line.trim().split(' ')
    if (isProvince) {
      provinceDigits = digits
      provinceList.push({ name, code: `${provinceDigits}0000` })
    } else {
      const cityDigits = provinceDigits + digits
      cityList.push({ name, code: `${cityDigits}00` })
      districtList.push(...parseDistricts(districts, cityDigits))
    }
  }
  return { provinceList, cityList, countyList: districtList } // The app expects these names.
}

/**
 * Returns the districts of a city with their codes. A district without digits, such as `越秀区`, has the number after that
 * of the previous one.
 */
function parseDistricts(districts: string[], cityDigits: string): Region[] {
  const regionsOfCity: Region[] = []
  let districtNumber = 0
  for (const district of districts) {
    const digits = /^\d\d/.exec(district)?.[0] ?? ''
    districtNumber = digits ? Number(digits) : districtNumber + 1
    const code = cityDigits + String(districtNumber).padStart(2, '0')
    regionsOfCity.push({ name: district.slice(digits.length), code })
  }
  return regionsOfCity
}
