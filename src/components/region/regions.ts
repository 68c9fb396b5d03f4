/**
 * Converts the server's lists of provinces, cities and districts for the wheels of `RegionPicker`, and the user's
 * choice back. The server's word for a district is "county", as in `countyList` and `countyCode`.
 */

import type { RegionList, Area } from '@/apis/records/regions'
import { toList } from '@/utils/lists'

/**
 * A province with its cities, a city with its districts, or a district. The fields are those that Vant's picker
 * expects.
 */
export interface RegionNode {
  text: string
  /** The digits of the code that identify the region: 2 for a province, 4 for a city, 6 for a district. */
  value: string
  /** The complete code with 6 digits, as the server sends it. */
  fullCode: number | string
  children?: RegionNode[]
}

/**
 * A chosen region, in the form that the server expects in addresses: with shortened codes for the province and the
 * city. `toFullCodes` completes them. If a province has no cities, or a city has no districts, these names and codes
 * are missing.
 */
export interface Region {
  /** From the province down. */
  names: string[]
  /** 2 digits. */
  provinceCode: string
  /** 4 digits. */
  cityCode?: string
  /** The code of the district with 6 digits, as the server sends it. */
  countyCode?: number | string
}

/** The codes of a saved region, from the province down. They may be complete or shortened. */
export type RegionCodes = Array<number | string | null | undefined>

/** The number of digits that identify a region of each level. */
const CODE_LENGTH = { province: 2, city: 4, district: 6 }

/** Builds the options of the three wheels from the server's flat lists. */
export function buildRegionTree({ provinceList, cityList, countyList }: RegionList): RegionNode[] {
  const provinces = toNodes(toList(provinceList), CODE_LENGTH.province)
  const cities = toNodes(toList(cityList), CODE_LENGTH.city)
  const districts = toNodes(toList(countyList), CODE_LENGTH.district)
  linkChildren(cities, districts, CODE_LENGTH.city)
  linkChildren(provinces, cities, CODE_LENGTH.province)
  return provinces
}

const toNodes = (areas: Area[], codeLength: number): RegionNode[] =>
  areas.map(({ name, code }) => ({ text: name, value: String(code).slice(0, codeLength), fullCode: code }))

/** Sets the children of each parent: the nodes whose codes begin with the parent's code. */
function linkChildren(parents: RegionNode[], children: RegionNode[], parentCodeLength: number) {
  const childrenByParent = new Map<string, RegionNode[]>()
  for (const child of children) {
    const parentCode = child.value.slice(0, parentCodeLength)
    const siblings = childrenByParent.get(parentCode)
    if (siblings) siblings.push(child)
    else childrenByParent.set(parentCode, [child])
  }
  for (const parent of parents) {
    // With an empty list, the picker still shows a wheel for this level. Without a list, the wheel would disappear.
    parent.children = childrenByParent.get(parent.value) ?? []
  }
}

/** Returns the values of the wheels for a saved region. There are fewer than three if the region has fewer levels. */
export function toWheelValues(codes: RegionCodes = []): string[] {
  const codeLengths = [CODE_LENGTH.province, CODE_LENGTH.city, CODE_LENGTH.district]
  const values: string[] = []
  for (const [level, code] of codes.entries()) {
    if (!code) break
    values.push(String(code).slice(0, codeLengths[level]))
  }
  return values
}

/** Converts the chosen options of the three wheels. Returns `undefined` if nothing is chosen. */
export function toRegion([province, city, district]: Array<RegionNode | undefined>): Region | undefined {
  if (!province) return undefined
  const names = [province.text]
  if (city) names.push(city.text)
  if (district) names.push(district.text)
  return { names, provinceCode: province.value, cityCode: city?.value, countyCode: district?.fullCode }
}

/** Returns the codes of a region with 6 digits each, as most endpoints expect them. */
export function toFullCodes({ provinceCode, cityCode, countyCode }: Region): Array<number | string> {
  const codes: Array<number | string> = [padCode(provinceCode)]
  if (cityCode) codes.push(padCode(cityCode))
  if (countyCode) codes.push(countyCode) // Already has 6 digits.
  return codes
}

const padCode = (code: string) => Number(code.padEnd(CODE_LENGTH.district, '0'))
