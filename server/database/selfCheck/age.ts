/** Returns how old a person was at a time, in full years. */
export function getAge(time: number, birthday: number): number {
  const date = new Date(time)
  const birthDate = new Date(birthday)
  const years = date.getFullYear() - birthDate.getFullYear()
  const birthdayThisYear = birthDate.setFullYear(date.getFullYear())
  return birthdayThisYear > time ? years - 1 : years
}
