import type { RegionList, Area } from '@/apis/records/regions'

/**
 * A province with its cities, a city with its districts, or a district. The fields are those that Vant's picker
 * expects.
 */
export interface RegionNode {
  text: string
  /** The beginning of the code: 2 digits for a province, 4 for a city, 6 for a district. */
  value: string
  /** The complete code, as the server sends it. */
  code: number | string
  children?: RegionNode[]
}

/**
 * A chosen region. Some provinces have no cities, and some cities no districts: then these names and codes are missing.
 */
export interface Region {
  /** From the province down. */
  names: string[]
  /** 2 digits. */
  provinceCode: string
  /** 4 digits. */
  cityCode?: string
  /** The complete code of the district, as the server sends it. The server calls districts counties. */
  countyCode?: number | string
}

/** The codes of a saved region, from the province down. They may be complete or shortened. */
export type RegionCodes = Array<number | string | null | undefined>

/** The number of digits that identify a region of each level. */
const CODE_LENGTH = { province: 2, city: 4, district: 6 }

/** The codes of a region with 6 digits each, as most endpoints expect them. */
export const toFullCodes = ({ provinceCode, cityCode, countyCode }: Region): RegionCodes => [
  Number(`${provinceCode}0000`),
  ...(cityCode ? [Number(`${cityCode}00`)] : []),
  ...(countyCode ? [countyCode] : []),
]

/** Builds the options of the three wheels from the server's flat lists. */
export function buildRegionTree({ provinceList, cityList = [], countyList = [] }: RegionList): RegionNode[] {
  const provinces = toNodes(provinceList, CODE_LENGTH.province)
  const cities = toNodes(cityList, CODE_LENGTH.city)
  const districts = toNodes(countyList, CODE_LENGTH.district)
  addChildren(cities, districts, CODE_LENGTH.city)
  addChildren(provinces, cities, CODE_LENGTH.province)
  return provinces
}

const toNodes = (areas: Area[], codeLength: number): RegionNode[] =>
  areas.map(({ name, code }) => ({ text: name, value: String(code).slice(0, codeLength), code }))

/** Adds to each parent the nodes whose codes begin with its own. */
function addChildren(parents: RegionNode[], children: RegionNode[], parentCodeLength: number) {
  const childrenByParent = new Map<string, RegionNode[]>()
  for (const child of children) {
    const parentCode = child.value.slice(0, parentCodeLength)
    const siblings = childrenByParent.get(parentCode)
    if (siblings) siblings.push(child)
    else childrenByParent.set(parentCode, [child])
  }
  for (const parent of parents) parent.children = childrenByParent.get(parent.value) ?? []
}

/** The values of the wheels for a saved region. */
export const toWheelValues = (codes: RegionCodes = []): string[] =>
  Object.values(CODE_LENGTH).flatMap((length, level) => (codes[level] ? [String(codes[level]).slice(0, length)] : []))

/** Converts the chosen options of the three wheels. Returns `undefined` if nothing is chosen. */
export function toRegion([province, city, district]: Array<RegionNode | undefined>): Region | undefined {
  if (!province) return undefined
  return {
    names: [province, city, district].flatMap((node) => node?.text ?? []),
    provinceCode: province.value,
    cityCode: city?.value,
    countyCode: district?.code,
  }
}
