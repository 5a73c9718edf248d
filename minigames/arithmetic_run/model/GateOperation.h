#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"

namespace Zemlo::ArithmeticRun {

enum class ArithmeticGateOperationType : std::int32_t { Addition, Multiplication, Division, None };

// What a side of a gate does to the size of the army.
class IArithmeticGateOperation {
 public:
  virtual ~IArithmeticGateOperation() = default;

  virtual float Value() const = 0;
  virtual ArithmeticGateOperationType OperationType() const = 0;
  virtual float ProjectileDamageMultiplier() const = 0;  // how strongly a hit changes this side
  // The side grows while its value is in this range. It keeps its size if the two are equal.
  virtual std::int32_t MinScoreForScale() const = 0;
  virtual std::int32_t MaxScoreForScale() const = 0;

  bool IsPositive() const;
  // The label of the side: "+5", "-5", "x1.5" or "÷2", and nothing for None.
  std::string GetValueAsText() const;
};

namespace Gameplay {

// The current operation of a side.
class ArithmeticGateOperation : public IArithmeticGateOperation {
 public:
  ArithmeticGateOperation(float value, ArithmeticGateOperationType type, float projectileDamageMultiplier,
                          std::int32_t minScoreForScale, std::int32_t maxScoreForScale)
      : _value(value),
        _type(type),
        _projectileDamageMultiplier(projectileDamageMultiplier),
        _minScoreForScale(minScoreForScale),
        _maxScoreForScale(maxScoreForScale) {}

  float Value() const override { return _value; }
  ArithmeticGateOperationType OperationType() const override { return _type; }
  float ProjectileDamageMultiplier() const override { return _projectileDamageMultiplier; }
  std::int32_t MinScoreForScale() const override { return _minScoreForScale; }
  std::int32_t MaxScoreForScale() const override { return _maxScoreForScale; }

 private:
  const float _value;
  const ArithmeticGateOperationType _type;
  const float _projectileDamageMultiplier;
  const std::int32_t _minScoreForScale;
  const std::int32_t _maxScoreForScale;
};

}  // namespace Gameplay

}  // namespace Zemlo::ArithmeticRun
