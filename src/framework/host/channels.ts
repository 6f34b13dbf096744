/** Publishing channels. The answer of the server-update endpoint names the channel to log in with. */
export const ChannelType = {
  Channel_Type_Test: 1,
  Channel_Type_Temp: 2,
  Channel_Type_RQ_WB: 100,
  Channel_Type_ANY_SDK: 200,
  Channel_Type_VESKA_SDK: 300,
  Channel_Quick_Guanfang: 400,
  Channel_Quick_juhe: 500,
  Channel_Type_PARMONT_SDK: 800,
  Channel_Type_DRYL_SDK: 900,
  Channel_Type_PARMONT_EN_SDK: 1100,
  Channel_Type_VESKA_EN_SDK: 1200,
  Channel_Type_PARMONT_DE_FR_SDK: 1300,
  Channel_Type_RQ_EN_SDK: 1400,
  Channle_Type_WX: 1500,
} as const;
export type ChannelType = (typeof ChannelType)[keyof typeof ChannelType];
