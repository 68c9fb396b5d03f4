import type { RegionList, Area } from '@/apis/records/regions'

/** A province with its cities, a city with its districts. Provinces go by two digits, cities by four, districts by their whole code. */
export interface RegionNode {
  text: string
  value: string
  code: number | string
  children?: RegionNode[]
}

/** As the forms keep it; a province without cities, or a city without districts, leaves the other names and codes out. */
export interface Region {
  names: string[]
  /** Two digits, four digits, and the district's whole code as the server writes it. */
  provinceCode: string
  cityCode?: string
  countyCode?: number | string
}

/** Codes of a kept region, from the province down, whole or cut. */
export type RegionCodes = Array<number | string | null | undefined>

/** Province and city with six digits, as most forms send them; what the region lacks adds none. */
export const wholeCodes = ({ provinceCode, cityCode, countyCode }: Region): RegionCodes => [
  Number(`${provinceCode}0000`),
  ...(cityCode ? [Number(`${cityCode}00`)] : []),
  ...(countyCode ? [countyCode] : []),
]

const DIGITS = [2, 4, 6]
const level = (areas: Area[], depth: number): RegionNode[] =>
  areas.map(({ name, code }) => ({ text: name, value: String(code).slice(0, DIGITS[depth]), code }))

export function regionTree({ provinceList, cityList = [], countyList = [] }: RegionList): RegionNode[] {
  const provinces = level(provinceList, 0)
  const cities = level(cityList, 1)
  const counties = level(countyList, 2)
  const under = (nodes: RegionNode[], digits: number) => {
    const groups = new Map<string, RegionNode[]>()
    for (const node of nodes) {
      const above = node.value.slice(0, digits)
      const group = groups.get(above)
      if (group) group.push(node)
      else groups.set(above, [node])
    }
    return (node: RegionNode) => {
      node.children = groups.get(node.value) ?? []
    }
  }
  cities.forEach(under(counties, 4))
  provinces.forEach(under(cities, 2))
  return provinces
}

/** Where the wheels stand for a kept region. */
export const wheelsFor = (codes: RegionCodes = []): string[] =>
  DIGITS.flatMap((digits, depth) => (codes[depth] ? [String(codes[depth]).slice(0, digits)] : []))

export function regionOf([province, city, county]: Array<RegionNode | undefined>): Region | undefined {
  if (!province) return undefined
  return {
    names: [province, city, county].flatMap((node) => node?.text ?? []),
    provinceCode: province.value,
    cityCode: city?.value,
    countyCode: county?.code,
  }
}
