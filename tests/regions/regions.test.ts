import { expect, test } from 'vitest'
import {
  regionOf,
  regionTree,
  wheelsFor,
  wholeCodes,
  type RegionCodes,
  type RegionNode,
} from '@/components/region/regions'
import { regions } from '../../server/world/regions/regions'

const tree = regionTree(regions)
/** What the wheels show for a kept region. */
function shown(codes: RegionCodes) {
  const path: RegionNode[] = []
  for (const value of wheelsFor(codes)) path.push((path.at(-1)?.children ?? tree).find((node) => node.value === value)!)
  return path
}

test.each([
  ['whole numbers', [440000, 440300, 440305]],
  ['whole texts', ['440000', '440300', '440305']],
  ['cut ones', [44, 4403, '440305']],
])('a region kept by %s is found again', (_, codes) => {
  const region = regionOf(shown(codes))!
  expect(region.names).toEqual(['广东省', '深圳市', '南山区'])
  expect(wholeCodes(region)).toEqual([440000, 440300, '440305'])
})

test('a city without districts leaves the last name and code out', () => {
  const [province] = regionTree({
    provinceList: [{ name: '甲', code: 990000 }],
    cityList: [{ name: '乙', code: 990100 }],
    countyList: [],
  })
  const [city] = province.children!
  expect(city.children).toEqual([])
  const region = regionOf([province, city, undefined])!
  expect(wholeCodes(region)).toEqual([990000, 990100])
  expect(region).toEqual({
    names: ['甲', '乙'],
    provinceCode: '99',
    cityCode: '9901',
    countyCode: undefined,
  })
})

test('the server knows every province with its cities and districts', () => {
  expect(tree).toHaveLength(34)
  expect(
    tree
      .flatMap(({ children = [] }) => [children, ...children.map((city) => city.children)])
      .filter((places) => !places?.length),
  ).toEqual([])
})
