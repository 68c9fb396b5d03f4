import type { DietLesson, DietSplit, DietWork, FoodDaySummary, NutrientCoverage } from '@/apis/records/diet'
import type { Sector } from '@/components/ring/ring'

export const PARTS = [
  { key: 'protein', name: '蛋白质', colour: '#0FA9D9' },
  { key: 'carbohydrate', name: '碳水', colour: '#FAC506' },
  { key: 'fat', name: '脂肪', colour: '#FF5C56' },
] as const

export const NUTRIENTS = [
  ...PARTS,
  { key: 'mineralSubstance', name: '矿物质', colour: '#0FA9D9' },
  { key: 'vitamin', name: '维生素', colour: '#FAC506' },
  { key: 'dietaryFiber', name: '膳食纤维', colour: '#00BEB1' },
] as const

export interface DaySummary {
  split?: DietSplit
  /** This or an earlier answer for the day had a split. */
  hadSplit: boolean
  coverage: NutrientCoverage
  lessons: DietLesson[]
  works: DietWork[]
}

/** What an answer leaves out stays as an earlier one for the same day had it. */
export const summaryOf = (answer: FoodDaySummary, before?: DaySummary): DaySummary => ({
  split: answer.dietaryPatternVO,
  hadSplit: Boolean(answer.dietaryPatternVO ?? before?.hadSplit),
  coverage: { ...before?.coverage, ...answer.nutrientElementVO },
  lessons: answer.relevanceContentVOList ?? before?.lessons ?? [],
  works: answer.worksVOList ?? before?.works ?? [],
})

const PLACEHOLDER = [
  { value: 0.6, grey: '#CCCCCC' },
  { value: 0.2, grey: '#D8D8D8' },
  { value: 0.2, grey: '#EDEDED' },
]

/** Without a split the ring only shows what it would be about. */
export const sectorsOf = ({ split, hadSplit }: DaySummary): Sector[] =>
  PARTS.map(({ key, name, colour }, i) => {
    if (!split)
      return { name, label: name, value: PLACEHOLDER[i].value, colour: hadSplit ? colour : PLACEHOLDER[i].grey }
    const value = split[key] ?? 0
    const share = `${(value * 100).toFixed(2)}%`
    return { name, value, colour, label: `${name}: ${share}`, tip: `${name}:${share}` }
  })
