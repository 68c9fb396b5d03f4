import { expect, test } from 'vitest'
import {
  buildRegionTree,
  toFullCodes,
  toRegion,
  toWheelValues,
  type RegionCodes,
  type RegionNode,
} from '@/components/region/regions'
import { regions } from '../../server/database/regions/regions'

const tree = buildRegionTree(regions)

/** Returns what the wheels of the region picker show for codes that the server has stored. */
function selectInWheels(codes: RegionCodes): RegionNode[] {
  const selected: RegionNode[] = []
  for (const value of toWheelValues(codes)) {
    const options = selected.at(-1)?.children ?? tree
    selected.push(options.find((option) => option.value === value)!)
  }
  return selected
}

// The server's endpoints use different formats for the same codes.
test.each([
  { format: 'numbers', codes: [440000, 440300, 440305] },
  { format: 'strings', codes: ['440000', '440300', '440305'] },
  { format: 'codes without zeros at the end', codes: [44, 4403, '440305'] },
])('finds a region by $format', ({ codes }) => {
  const region = toRegion(selectInWheels(codes))!
  expect(region.names).toEqual(['广东省', '深圳市', '南山区'])
  expect(toFullCodes(region)).toEqual([440000, 440300, '440305'])
})

test.each([
  { place: 'a city without districts', codes: [44, 4419], names: ['广东省', '东莞市'], fullCodes: [440000, 441900] },
  { place: 'a province without cities', codes: [81], names: ['香港特别行政区'], fullCodes: [810000] },
])('returns only the existing levels for $place', ({ codes, names, fullCodes }) => {
  const region = toRegion(selectInWheels(codes))!
  expect(region.names).toEqual(names)
  expect(toFullCodes(region)).toEqual(fullCodes)
})
