/** 《增值税法》, in force since 2026-01-01. */
export const VAT_RATE = 0.13;
/** 征收率 */
export const VAT_LEVY_RATE = 0.03;

/** 《城市维护建设税法》第4条, in force since 2021-09-01; "county" and "town" are its 县城、镇. */
export const SURCHARGE_CITY_RATES = { city: 0.07, county: 0.05, other: 0.01 };
export const URBAN_RATES = { city: 0.07, town: 0.05, other: 0.01 };
/** 《征收教育费附加的暂行规定》第3条, 3% since 2005-10-01 */
export const EDUCATION_RATE = 0.03;
/** 财综〔2010〕98号, issued 2010-11-07 */
export const LOCAL_EDUCATION_RATE = 0.02;
