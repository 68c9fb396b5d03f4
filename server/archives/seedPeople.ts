/*
 * Derives each person from an index alone, through remainders into short lists, so an index gives
 * the same person every time.
 */
import { ARCHIVE_SEX } from '../../src/apis/records/archives'
import type { PersonWithPhone } from './person'

const FAMILY_NAMES = ['王', '李', '张', '刘', '陈', '杨', '黄', '赵', '周', '吴', '徐', '孙', '马']
/**
 * Names at even positions go to women, since `createSeedPerson` makes even indexes female. This
 * needs an even length, and 130 different names need one without a common factor with 13.
 */
const GIVEN_NAMES = ['晓梅', '建国', '丽华', '志强', '雅琴', '文博', '静', '海涛', '玉兰', '俊杰']
const STREETS = [
  { regionCodes: [330000, 330100, 330106], name: '文三路' },
  { regionCodes: [110000, 110100, 110108], name: '学院路' },
  { regionCodes: [440000, 440100, 440106], name: '天河北路' },
  { regionCodes: [510000, 510100, 510107], name: '科华中路' },
]

/** Returns a volunteer or consultee for the seed data. Each index below 130 gives a person with another name. */
export function createSeedPerson(index: number): PersonWithPhone {
  const { regionCodes, name: street } = STREETS[index % STREETS.length]
  // Index 50 gives 孙晓梅, phone 13700002050, born 1980-03-24. Days stop at 27, so they exist in
  // every month.
  return {
    name: FAMILY_NAMES[index % FAMILY_NAMES.length] + GIVEN_NAMES[index % GIVEN_NAMES.length],
    phone: `1370000${2000 + index}`,
    sex: index % 2 === 0 ? ARCHIVE_SEX.FEMALE : ARCHIVE_SEX.MALE,
    birthDate: Date.UTC(1972 + (index % 21), index % 12, 1 + (index % 27)),
    regionCodes,
    detailedAddress: `${street}${18 + index * 7}号`,
  }
}
