import { GlassView as SystemGlass, isGlassEffectAPIAvailable, isLiquidGlassAvailable } from 'expo-glass-effect';

/** Whether the system has its glass material on this device. The first systems with it lacked a part and would crash. */
export const HAS_GLASS = isLiquidGlassAvailable() && isGlassEffectAPIAvailable();

/** The system's glass material as a view; a plain view without it. */
export const GlassView = SystemGlass;
