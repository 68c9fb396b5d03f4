import { expect, test } from 'vitest'
import {
  toRegion,
  buildRegionTree,
  toWheelValues,
  toFullCodes,
  type RegionCodes,
  type RegionNode,
} from '@/components/region/regions'
import { regions } from '../../server/database/regions/regions'

const tree = buildRegionTree(regions)
/** What the wheels show for a kept region. */
function shown(codes: RegionCodes) {
  const path: RegionNode[] = []
  for (const value of toWheelValues(codes))
    path.push((path.at(-1)?.children ?? tree).find((node) => node.value === value)!)
  return path
}

test.each([
  ['whole numbers', [440000, 440300, 440305]],
  ['whole texts', ['440000', '440300', '440305']],
  ['cut ones', [44, 4403, '440305']],
])('a region kept by %s is found again', (_, codes) => {
  const region = toRegion(shown(codes))!
  expect(region.names).toEqual(['广东省', '深圳市', '南山区'])
  expect(toFullCodes(region)).toEqual([440000, 440300, '440305'])
})

test.each([
  ['a city without districts', [44, 4419], ['广东省', '东莞市'], [440000, 441900]],
  ['a province without cities', [81], ['香港特别行政区'], [810000]],
])('%s leaves the other names and codes out', (_, codes, names, whole) => {
  const region = toRegion(shown(codes))!
  expect([region.names, toFullCodes(region)]).toEqual([names, whole])
})
