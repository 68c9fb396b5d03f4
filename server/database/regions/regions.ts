/** The regions of China, in the lists that the server sends. `regionTable.ts` contains their names and codes. */

import { REGION_TABLE } from './regionTable'

interface Region {
  name: string
  /** Six digits: two each for the province, the city and the district. */
  code: string
}

export const regions = parseRegions(REGION_TABLE)

/** Some provinces have no cities here. `provinceDigits` are the first two digits of the province's code. */
export const hasCities = (provinceDigits: string) =>
  regions.cityList.some(({ code }) => code.startsWith(provinceDigits))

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

function parseDistricts(districts: string[], cityDigits: string): Region[] {
  let districtNumber = 0
  return districts.map((district) => {
    const [, digits, name] = /^(\d\d)?(.*)$/.exec(district)!
    districtNumber = digits ? Number(digits) : districtNumber + 1
    return { name, code: cityDigits + String(districtNumber).padStart(2, '0') }
  })
}
