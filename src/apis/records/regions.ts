/** The server's answer: six-digit codes that begin with those of the region above. */
export interface RegionList {
  provinceList: Area[]
  cityList: Area[]
  countyList: Area[]
}

export interface Area {
  name: string
  code: number | string
}
