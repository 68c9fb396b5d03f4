/**
 * The region picker converts codes from the server to the values of its wheels. The user's choice becomes a `Region`,
 * and its codes are sent to the server.
 */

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

/** Returns the regions that the three wheels of the picker select for codes from the server. */
function selectInWheels(codes: RegionCodes): RegionNode[] {
  const selected: RegionNode[] = []
  let options = tree
  for (const value of toWheelValues(codes)) {
    const region = options.find((option) => option.value === value)
    if (!region) throw new Error(`The picker has no region ${value}`)
    selected.push(region)
    options = region.children ?? []
  }
  return selected
}

// The server's endpoints use different formats for the same codes.
test.each([
  { format: 'numbers', codes: [440000, 440300, 440305] },
  { format: 'strings', codes: ['440000', '440300', '440305'] },
  { format: 'shortened codes, except for the district', codes: [44, 4403, '440305'] },
])('the picker finds a region that the server sends as $format, and returns its complete codes', ({ codes }) => {
  const region = toRegion(selectInWheels(codes))!
  expect(region.names).toEqual(['广东省', '深圳市', '南山区'])
  // The code of the district keeps the type that it has in the server's list of regions.
  expect(toFullCodes(region)).toEqual([440000, 440300, '440305'])
})

test.each([
  { place: 'a city without districts', codes: [44, 4419], names: ['广东省', '东莞市'], fullCodes: [440000, 441900] },
  { place: 'a province without cities', codes: [81], names: ['香港特别行政区'], fullCodes: [810000] },
])('the picker returns only the existing levels for $place', ({ codes, names, fullCodes }) => {
  const region = toRegion(selectInWheels(codes))!
  expect(region.names).toEqual(names)
  expect(toFullCodes(region)).toEqual(fullCodes)
})
