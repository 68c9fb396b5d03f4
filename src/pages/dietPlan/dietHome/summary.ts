import type { DietLesson, EnergyShares, DietDish, FoodDaySummary, NutrientCoverage } from '@/apis/records/diet'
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
  /** Which fraction of the energy comes from each macronutrient. */
  split?: EnergyShares
  /** The server has sent a split for this day, now or in an earlier response. The placeholder is then colored. */
  hasEverHadSplit: boolean
  coverage: NutrientCoverage
  lessons: DietLesson[]
  dishes: DietDish[]
}

/**
 * Converts the server's response. If a field is missing in the response, the summary keeps the value from the previous
 * response for the same day. Only the split is not kept: the ring chart then shows a placeholder.
 */
export const toDaySummary = (response: FoodDaySummary, previous?: DaySummary): DaySummary => ({
  split: response.dietaryPatternVO,
  hasEverHadSplit: Boolean(response.dietaryPatternVO) || Boolean(previous?.hasEverHadSplit),
  coverage: { ...previous?.coverage, ...response.nutrientElementVO },
  lessons: response.relevanceContentVOList ?? previous?.lessons ?? [],
  dishes: response.worksVOList ?? previous?.dishes ?? [],
})

/** What the ring chart shows without a split. The sectors are gray until the server has sent a split for the day. */
const PLACEHOLDER_SECTORS = {
  protein: { value: 0.6, gray: '#CCCCCC' },
  carbohydrate: { value: 0.2, gray: '#D8D8D8' },
  fat: { value: 0.2, gray: '#EDEDED' },
}

export function getRingSectors({ split, hasEverHadSplit }: DaySummary): Sector[] {
  return MACRONUTRIENTS.map(({ key, name, color }) => {
    if (!split) {
      const { value, gray } = PLACEHOLDER_SECTORS[key]
      return { name, label: name, value, color: hasEverHadSplit ? color : gray }
    }
    const value = split[key] ?? 0
    const percentage = `${(value * 100).toFixed(2)}%`
    return { name, value, color, label: `${name}: ${percentage}`, tooltip: `${name}:${percentage}` }
  })
}
