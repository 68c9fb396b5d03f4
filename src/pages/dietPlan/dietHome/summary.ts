import type { DietLesson, DietSplit, DietDish, FoodDaySummary, NutrientCoverage } from '@/apis/records/diet'
import type { Sector } from '@/components/ring/ring'

/** The nutrients into which the ring chart divides the foods of a day. */
export const MACRONUTRIENTS = [
  { key: 'protein', name: '蛋白质', color: '#0FA9D9' },
  { key: 'carbohydrate', name: '碳水', color: '#FAC506' },
  { key: 'fat', name: '脂肪', color: '#FF5C56' },
] as const

/** All nutrients that the server compares with the daily need. */
export const NUTRIENTS = [
  ...MACRONUTRIENTS,
  { key: 'mineralSubstance', name: '矿物质', color: '#0FA9D9' },
  { key: 'vitamin', name: '维生素', color: '#FAC506' },
  { key: 'dietaryFiber', name: '膳食纤维', color: '#00BEB1' },
] as const

export interface DaySummary {
  /** The shares of the macronutrients. */
  split?: DietSplit
  /** The server has sent a split for this day, now or in an earlier response. */
  hadSplit: boolean
  coverage: NutrientCoverage
  lessons: DietLesson[]
  dishes: DietDish[]
}

/**
 * Converts the server's response. If a field is missing in the response, the summary keeps the value from the previous
 * response for the same day. Only the split is never kept.
 */
export const toDaySummary = (response: FoodDaySummary, previous?: DaySummary): DaySummary => ({
  split: response.dietaryPatternVO,
  hadSplit: Boolean(response.dietaryPatternVO ?? previous?.hadSplit),
  coverage: { ...previous?.coverage, ...response.nutrientElementVO },
  lessons: response.relevanceContentVOList ?? previous?.lessons ?? [],
  dishes: response.worksVOList ?? previous?.dishes ?? [],
})

/** Without a split, the ring chart shows these sectors, in the order of `MACRONUTRIENTS`. */
const PLACEHOLDER_SECTORS = [
  { value: 0.6, gray: '#CCCCCC' },
  { value: 0.2, gray: '#D8D8D8' },
  { value: 0.2, gray: '#EDEDED' },
]

/** Returns the sectors of the ring chart. */
export function getSectors({ split, hadSplit }: DaySummary): Sector[] {
  return MACRONUTRIENTS.map(({ key, name, color }, index) => {
    if (!split) {
      const { value, gray } = PLACEHOLDER_SECTORS[index]
      return { name, label: name, value, color: hadSplit ? color : gray }
    }
    const value = split[key] ?? 0
    const percentage = `${(value * 100).toFixed(2)}%`
    return { name, value, color, label: `${name}: ${percentage}`, tip: `${name}:${percentage}` }
  })
}
