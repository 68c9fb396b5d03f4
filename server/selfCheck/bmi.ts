/** Returns the body mass index, rounded to one decimal place. The weight is in kg, and the height in cm. */
export function calculateBmi({ weight, height }: { weight: number; height: number }): number {
  const heightInMeters = height / 100
  const bmi = weight / heightInMeters ** 2
  return Math.round(bmi * 10) / 10
}
